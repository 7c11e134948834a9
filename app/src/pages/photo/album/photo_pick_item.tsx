/** One photo or clip in the picker's grid. */

import { useState } from 'react'

import { gridPicture } from '#app/pages/media/pictures/grid_picture.ts'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import styles from '#app/pages/photo/album/photo_pick_item.module.css'
import type { PickHandlers } from '#app/pages/photo/album/tab_item_content.tsx'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import { img } from '#app/utils/asset_utils.ts'
import { type AlbumItem, filmType } from '#packages/plumo_album/index.ts'
import { formatMilliseconds } from '#toolkit/format_milliseconds.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * The grid's handlers come along unchanged; the item only adds what it must know about itself.
 */
interface PhotoPickItemProps extends PickHandlers {
  bloc: PhotoPickBloc
  item: AlbumItem
  /**
   * Counts from zero. Indexes 0 to 100 keep their pictures wanted, and the label speaks of `index
   * + 1`.
   */
  index: number
}

/** The number of pictures that are made even if the user scrolls on, since users return to them. */
const kFirstPictures = 101

/**
 * A failed picture is remembered by the item's id, not as a flag, so the mark vanishes by itself
 * if this component is given another item.
 */
export function PhotoPickItem({ bloc, item, index, onPick, onPreview }: PhotoPickItemProps) {
  /** The id of an item whose picture cannot be made. */
  const [broken, setBroken] = useState<string>()
  // The order of this list yields the number on a pick: at index 2 it reads `03`.
  const places = useNotifier(bloc.picked.places)
  // Undefined unless the item is picked. A pick hides the notice of a broken picture, and shows
  // its number only where places are not fixed.
  const picked = bloc.picked.find(item.id)
  const isVideo = item.type === filmType
  // Photos have no length. A clip of one second at index 3 is labelled `视频 00:01 4`.
  const length = isVideo ? formatMilliseconds(item.duration) : ''
  // The two buttons are siblings, so a tap on the preview button does not bubble into `onPick`.
  return (
    <div className={styles.item}>
      <button
        type="button"
        className={styles.picture}
        aria-label={`${isVideo ? `视频 ${length}` : '照片'} ${index + 1}`}
        aria-pressed={picked !== undefined}
        onClick={({ currentTarget }) => onPick(item, currentTarget.getBoundingClientRect())}
      >
        <NativeImage
          image={gridPicture(item.id, item.modified)}
          staysWanted={index < kFirstPictures}
          onFailure={() => setBroken(item.id)}
        />
        {broken === item.id && !picked && <span className={styles.broken}>无法显示</span>}
        {isVideo && <span className={styles.length}>{length}</span>}
        {bloc.isSelectDone && <span className={styles.done} />}
        {picked && !bloc.hasFixedPlaces && (
          <span className={styles.picked} data-state={picked.state}>
            <span className={styles.number}>
              {String(places.indexOf(picked) + 1).padStart(2, '0')}
            </span>
          </span>
        )}
      </button>
      <button
        type="button"
        className={styles.preview}
        aria-label="预览"
        onClick={() => onPreview(item)}
      >
        <img src={img('mv_preview')} alt="" />
      </button>
    </div>
  )
}
