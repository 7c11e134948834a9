/**
 * The files made from picked media. A new project moves its own away; those of a template are
 * needed while its preview is open. All others are leftovers of an app that the phone has ended.
 */

import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { files } from '#platform/files.ts'
import { hold, unlessHeld } from '#platform/holds.ts'

const name = 'files made of picked media'

export const transCodeFolder = () => getSavePath(VideoEditorResType.Track)

/** Keeps the files until the function is called that this resolves with. */
export const holdMadeFiles = () => hold(name)

/** Deletes all files, unless some are still in use. */
export const clearMadeFiles = (): Promise<void> =>
  unlessHeld(name, () => files.remove(transCodeFolder()))

/**
 * Returns the function that deletes the files made since for these paths, and those that the phone
 * has put beside them. Files from before are kept, since slots may use them.
 */
export async function noteMadeFiles(paths: readonly string[]): Promise<() => Promise<void>> {
  const before = new Set(await files.list(transCodeFolder()))
  const starts = paths.map((path) => path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, ''))
  return async () => {
    for (const made of await files.list(transCodeFolder())) {
      const isOfJob = starts.some((start) => made.startsWith(start))
      if (isOfJob && !before.has(made)) await files.remove(`${transCodeFolder()}/${made}`)
    }
  }
}
