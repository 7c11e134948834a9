import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import { fileOf } from '#app/pages/photo/local_file.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import type { PickedFile } from '#app/pages/photo/picked/picked_items.ts'
import * as QLog from '#app/utils/q_log.ts'
import { openTrackAsset, trackAssetSize } from '#packages/bq_video_render/index.ts'
import { filmType } from '#packages/plumo_album/index.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import type { Media } from '#proto/gen/media_pb.js'

/**
 * Takes those picks again that the user has edited in the phone's gallery. What was cropped, turned or
 * cut there needs another crop.
 */
export async function renewPicks({ picked, slots }: PhotoPickBloc): Promise<void> {
  await Promise.all(
    picked.places.value.map(async (item, place) => {
      if (!item) return
      try {
        const file = await editedFile(item)
        if (!file) return
        const slot = slots[place]
        const isCropLost = item.cropInfo && slot && !isAlike(item.media, file.media)
        const cropInfo = isCropLost ? await buildCropInfo(slot, file.media) : item.cropInfo
        picked.renew(item.id, { ...file, cropInfo })
      } catch (error) {
        // The import tells what is wrong with it.
        QLog.w(`an edited pick cannot be read: ${error}`, 'PhotoPick')
      }
    }),
  )
}

/** Undefined if the file is still the same. */
async function editedFile({ media, modifiedAt }: PickedFile): Promise<PickedFile | undefined> {
  const file = await files.info(media.path)
  if (!file || file.modifiedAt === modifiedAt) return undefined
  const asset = await openTrackAsset(media.path)
  const seconds = media.type === filmType ? (asset.probedAssetFile?.duration ?? 0) : 0
  return fileOf(
    changed(media, {
      ...trackAssetSize(asset),
      duration: BigInt(Math.round(seconds * 1000)),
      // Not all phones tell when an item was edited.
      modified: media.modified && BigInt(file.changedAt),
    }),
  )
}

/** Whether both have the same size, and the same length but for rounding. */
const isAlike = (one: Media, other: Media) =>
  one.width === other.width &&
  one.height === other.height &&
  Math.abs(Number(one.duration - other.duration)) < 50
