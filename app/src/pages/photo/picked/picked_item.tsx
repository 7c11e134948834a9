/** A pick in the panel of a picker, or an empty slot. */

import { memo } from 'react'
import { pickedPicture } from '#app/pages/media/pictures/grid_picture.ts'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import styles from '#app/pages/photo/picked/picked_item.module.css'
import type { PhotoItem, PickedItems } from '#app/pages/photo/picked/picked_items.ts'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import { shortReason } from '#app/utils/failure_text.ts'
import type { MediaFailure } from '#proto/gen/media_failure_pb.js'

interface PickedItemProps {
  picked: PickedItems
  /**
   * Undefined for an empty slot. Each change to a pick makes a new object with the same `id`, and
   * that is how the memo's shallow comparison notices it; an item changed in place would keep its
   * old look.
   */
  item: PhotoItem | undefined
  /**
   * Counted from zero. The number and the labels show `place + 1`, so place 0 reads as 1.
   */
  place: number
  hasFixedPlaces: boolean
  /** Whether the next photo or clip goes into this slot. */
  isFocused: boolean
  /** The reason why no file could be made of the item. */
  failure: MediaFailure | undefined
  /**
   * Shared with the animation, which gets the same map from the page. A place has an entry only
   * while its slot is on the screen, and only with fixed places.
   */
  cells: Map<number, HTMLElement>
  onOpen: (item: PhotoItem) => void
}

/** Memoised, since there may be a thousand items. */
export const PickedItem = memo(
  ({ picked, item, place, hasFixedPlaces, isFocused, failure, cells, onOpen }: PickedItemProps) => {
    const reason = failure === undefined ? undefined : shortReason(failure)
    // A new function with each render, so React cleans up after the former one and calls this one
    // again with the same element. The entry is thus renewed and follows a changed `place`.
    const attach = (cell: HTMLElement | null) => {
      if (!cell) return
      cells.set(place, cell)
      // React calls this when the slot goes away or gets another ref. Without it, the map would
      // hold on to elements that have left the page.
      return () => {
        cells.delete(place)
      }
    }
    return (
      <div className={styles.item} data-state={item?.state} data-focused={isFocused || undefined}>
        {hasFixedPlaces && (
          <>
            <div ref={attach} className={styles.slot}>
              {isFocused && <img src={img('mv_pick_select')} alt="" />}
            </div>
            <span className={styles.number}>{place + 1}</span>
          </>
        )}
        {item && (
          <button
            type="button"
            className={styles.picture}
            aria-label={`已选素材 ${place + 1}${reason ? `，${reason}` : ''}`}
            onClick={() => onOpen(item)}
          >
            <NativeImage image={pickedPicture(item.media)} />
            {reason && <span className={styles.failed}>{reason}</span>}
          </button>
        )}
        {item?.state === 'normal' && (
          <button
            type="button"
            className={styles.remove}
            aria-label={`移除素材 ${place + 1}`}
            onClick={() => picked.remove(item.id)}
          >
            <img src={imgNoX('icon_cover_close')} alt="" />
          </button>
        )}
      </div>
    )
  },
)
