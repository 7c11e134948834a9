/** The shape of the videos that are made: portrait, 9:16, or landscape, 16:9. */
export enum PhotoGenerateScaleType {
  VERTICAL_SCALE = 0,
  LANDSCAPE_SCALE = 1,
}
