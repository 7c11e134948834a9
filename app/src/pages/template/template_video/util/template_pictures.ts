/** Stores pictures that the app draws for a template: the cover and the texts. */

import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { files } from '#platform/files.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

/** Replaces the last picture with that id. */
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

/** Ids come with templates, and may hold any characters. */
const fileNameOf = (id: string) => (/^[\w-]{1,64}$/.test(id) ? id : md5Hex(id))
