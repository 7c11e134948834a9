/**
 * The files that are made of picked media. A new project takes its own away; those of a template are
 * needed while its preview is open. What else lies there was left by an app that the phone has ended.
 */

import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { files } from '#platform/files.ts'
import { hold, unlessHeld } from '#toolkit/holds.ts'

const name = 'files made of picked media'

export const transCodeFolder = () => getSavePath(VideoEditorResType.Track)

/** They stay until the work has ended. */
export async function keepMadeFiles<Result>(work: () => Promise<Result>): Promise<Result> {
  const release = hold(name)
  try {
    return await work()
  } finally {
    await release()
  }
}

/** Deletes all, unless somebody still needs some. */
export const clearMadeFiles = (): Promise<void> =>
  unlessHeld(name, () => files.remove(transCodeFolder()))

/**
 * Returns the function that deletes what has been made since for these paths, with what the phone has
 * laid beside it. What was there before may be in a slot.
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
