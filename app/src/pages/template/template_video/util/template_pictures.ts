/** Pictures that the app draws for a template: the cover and the texts of the video. */

import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { files } from '#platform/files.ts'

/** In the place of the one with that id before. The id may come with the template. */
export async function saveTemplatePicture(
  kind: 'TemplateCover' | 'TemplateText',
  id: string,
  picture: Uint8Array,
): Promise<string> {
  const name = `${kind}_${id.replace(/[^\w-]/g, '_')}.png`
  const path = `${getSavePath(VideoEditorResType.Assets)}/${name}`
  await files.write(path, picture)
  return path
}
