/** The look of a standard component: for light screens, or for dark ones and over video. */
export type PMWidgetColorStyle = 'White' | 'Black'
