/** The width and height of a picture, a film or a box. Whoever takes one says in which unit. */
export interface Size {
  readonly width: number
  readonly height: number
}
