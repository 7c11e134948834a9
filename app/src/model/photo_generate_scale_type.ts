/** The shape of the videos that are made: upright, 9:16, or lying, 16:9. */
export enum PhotoGenerateScaleType {
  VERTICAL_SCALE = 0,
  LANDSCAPE_SCALE = 1,
}
