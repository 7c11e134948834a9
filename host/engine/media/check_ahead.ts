/** Checks films while the user is still picking, so that the import finds most answers ready. */

import { BatchQueue } from '#host/engine/media/batch_queue.ts'
import { checkFilmAndSound } from '#host/engine/media/check_film.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import { isDrawingStills } from '#host/engine/media/stills.ts'

/** Each needs decoders, of which phones have few. */
const checksAtOnce = 2
/** Milliseconds until it looks again whether the thumbnails are drawn. */
const rest = 50

const checks = new BatchQueue<string, void>(checksAtOnce, async (jobs) => {
  while (isDrawingStills()) await new Promise((resolve) => setTimeout(resolve, rest))
  for (const { request: path, resolve } of jobs) {
    if (!(await isPhoto(path))) await checkFilmAndSound(path)
    resolve()
  }
})

/** Runs while no thumbnail is drawn. What is wrong with the file is told when it is imported. */
export const checkAhead = (path: string): Promise<void> => checks.add(path, path).catch(() => {})
