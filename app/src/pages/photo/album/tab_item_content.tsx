/** The album's photos and clips in three columns. */

import { useCallback } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import type { ShownMedia } from '#app/pages/photo/album/album_media.ts'
import { PhotoPickItem } from '#app/pages/photo/album/photo_pick_item.tsx'
import styles from '#app/pages/photo/album/tab_item_content.module.css'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { AlbumItem } from '#packages/plumo_album/index.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/** These functions must stay the same, or the whole grid is rendered again. */
export interface PickHandlers {
  /** `from` is the place of the item on the screen. */
  onPick: (item: AlbumItem, from: DOMRect) => void
  onPreview: (item: AlbumItem) => void
}

interface TabItemContentProps extends PickHandlers {
  bloc: PhotoPickBloc
  /**
   * May already hold items while `state` is still `partly`, or after it became `failed`.
   */
  items: readonly AlbumItem[]
  state: ShownMedia['state']
  /**
   * Appears only once loading is `complete` without a single item, so it never flashes up during
   * loading.
   */
  emptyText: string
  /**
   * Called by the button that is shown in the state `failed`.
   */
  onReload: () => void
}

export function TabItemContent({
  bloc,
  items,
  state,
  emptyText,
  onReload,
  onPick,
  onPreview,
}: TabItemContentProps) {
  // The function changes only with the bloc or the handlers. When more items arrive, the list gets
  // the same function again, which is why the handlers have to be stable.
  const draw = useCallback(
    (item: AlbumItem, index: number) => (
      <PhotoPickItem bloc={bloc} item={item} index={index} onPick={onPick} onPreview={onPreview} />
    ),
    [bloc, onPick, onPreview],
  )
  // Grid and notices are chosen independently. With 30 items, `partly` shows the grid and the
  // spinner, and `failed` the grid and the reload button; without items, `loading` shows the
  // spinner alone.
  return (
    <>
      {items.length > 0 && (
        <WindowedList items={items} columns={3} columnGap={2} rowGap={2}>
          {draw}
        </WindowedList>
      )}
      {(state === 'loading' || state === 'partly') && (
        <div className={styles.loading}>
          <PMLoadingWidget color="#fff" />
        </div>
      )}
      {items.length === 0 && state === 'complete' && (
        <div className={styles.empty}>
          <img src={imgNoX('pic_nopicture@3x')} alt="" />
          {emptyText}
        </div>
      )}
      {state === 'failed' && (
        <div className={styles.failure}>
          相册加载失败
          <PMActionButton title="刷新" width={83} height={32} onPressed={onReload} />
        </div>
      )}
    </>
  )
}
