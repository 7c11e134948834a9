/** Pictures that the app draws for a template: the cover and the texts of the video. */

import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { files } from '#platform/files.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

/** In the place of the one with that id before. */
export async function saveTemplatePicture(
  kind: 'TemplateCover' | 'TemplateText',
  id: string,
  picture: Uint8Array,
): Promise<string> {
  const name = `${kind}_${fileNameOf(id)}.png`
  const path = `${getSavePath(VideoEditorResType.Assets)}/${name}`
  await files.write(path, picture)
  return path
}

/** The id may come with the template, in any signs and of any length. */
const fileNameOf = (id: string) => (/^[\w-]{1,64}$/.test(id) ? id : md5Hex(id))
