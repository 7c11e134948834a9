/** The app's way to the phone's render library: opens media, makes engine values, draws stills. */

export { trackAssetSize } from '#packages/bq_video_render/displayed_size.ts'
export * from '#packages/bq_video_render/editor_sdk_utils.ts'
export * from '#packages/bq_video_render/engine_values.ts'
export { getRandomID } from '#packages/bq_video_render/random_id.ts'
export {
  ThumbnailGenerator,
  type ThumbnailRequest,
} from '#packages/bq_video_render/thumbnail_generator.ts'
