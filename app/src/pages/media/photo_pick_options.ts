/** The arguments with which the picker of photos and clips is opened. */

/** The purpose of the picked media. */
export enum PhotoPickType {
  TEMPLATE_VIDEO = 'TEMPLATE_VIDEO',
  EDIT_VIDEO = 'EDIT_VIDEO',
  MICRO_MOVIE = 'MICRO_MOVIE',
}

export enum PhotoPickMode {
  SINGLE_MODE = 'SINGLE_MODE',
  MULTI_MODE = 'MULTI_MODE',
  /** Replaces the pictures of all slots in a template. */
  ULTRA_REPLACE_MODE = 'ULTRA_REPLACE_MODE',
}

export enum TabMode {
  PHOTO = 'PHOTO',
  VIDEO = 'VIDEO',
  MIX = 'MIX',
}
