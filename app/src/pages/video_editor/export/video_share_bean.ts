/** A finished video that is offered to the maker's main app. */
export interface VideoShareBean {
  /** Empty while there is none. */
  readonly path: string
}
