/** The width and height of a picture, a film or a box. Functions that take one name its unit. */
export interface Size {
  readonly width: number
  readonly height: number
}
