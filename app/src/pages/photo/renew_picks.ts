import { readMediaFile } from '#app/pages/media/media_file.ts'
import type { PickedItems } from '#app/pages/photo/picked/picked_items.ts'
import * as QLog from '#app/utils/q_log.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'

/** Takes those picks again that the user has edited in the phone's gallery. */
export async function renewPicks(picked: PickedItems): Promise<void> {
  await Promise.all(
    picked.kept.map(async ({ id, media, modifiedAt }) => {
      try {
        const file = await files.info(media.path)
        if (!file || file.modifiedAt === modifiedAt) return
        picked.update(id, await readMediaFile(changed(media, { modified: 0n })))
      } catch (error) {
        // The import tells what is wrong with it.
        QLog.w(`an edited pick cannot be read: ${error}`, 'PhotoPick')
      }
    }),
  )
}
