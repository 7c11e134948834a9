/** The photos and clips of the album, on up to three tabs. */

import { useMemo, useState } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import { TabMode } from '#app/pages/media/photo_pick_options.ts'
import styles from '#app/pages/photo/album/photo_pick_album.module.css'
import { type PickHandlers, TabItemContent } from '#app/pages/photo/album/tab_item_content.tsx'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import { isKept } from '#app/pages/photo/picked/picked_items.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { type AlbumItem, filmType, photoType } from '#packages/plumo_album/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface Tab {
  readonly title: string
  /** The name of the tab in the statistics. */
  readonly name: string
  readonly emptyText: string
  /**
   * Decides which items of the album the tab lists. It is applied to the whole album at once, so
   * it should be cheap and depend on nothing but the item.
   */
  readonly shows: (item: AlbumItem) => boolean
}

/** The phone cannot read these files. */
const isAvi = ({ path }: AlbumItem) => /\.avi$/i.test(path)

const all: Tab = {
  title: getString('vela_mv_all'),
  name: '全部',
  emptyText: '没有内容',
  shows: (item) => !isAvi(item),
}
const videos: Tab = {
  title: getString('vela_mv_videos'),
  name: '视频',
  emptyText: '没有视频',
  shows: (item) => item.type === filmType && !isAvi(item),
}
const photos: Tab = {
  title: getString('vela_mv_photo'),
  name: '图片',
  emptyText: '没有照片',
  // Goes by the type alone. The other two tabs also look at the path, to leave out AVI files.
  shows: ({ type }) => type === photoType,
}

/**
 * The record must name each `TabMode`, so a new mode does not compile until it has tabs. The
 * arrays are made once, which lets the component use them as a dependency without filtering again
 * at each render.
 */
const tabsOf: Readonly<Record<TabMode, readonly Tab[]>> = {
  [TabMode.MIX]: [all, videos, photos],
  [TabMode.VIDEO]: [videos],
  [TabMode.PHOTO]: [photos],
}

interface PhotoPickAlbumProps extends PickHandlers {
  bloc: PhotoPickBloc
  tabMode: TabMode
}

export function PhotoPickAlbum({ bloc, tabMode, ...handlers }: PhotoPickAlbumProps) {
  const tabs = tabsOf[tabMode]
  const { items, state } = useNotifier(bloc.album.media)
  const { width } = useNotifier(phoneScreen)
  const [index, setIndex] = useState(0)
  // The tabs that have been opened so far. A tab's grid is first built when the user goes there,
  // and is then only hidden, so it keeps its state. After a tap on the third tab this is [0, 2],
  // and the second has still not been built.
  const [seen, setSeen] = useState<readonly number[]>([0])
  // One filtered array for each tab, in the order of `tabs`, so both share an index. Switching
  // tabs changes neither dependency, and the grids get the same arrays again.
  const shown = useMemo(() => tabs.map((tab) => items.filter(tab.shows)), [tabs, items])

  function showTab(tab: number) {
    // The bloc gets the name for the statistics, not the translated title.
    bloc.tabName = tabs[tab]?.name ?? ''
    setIndex(tab)
    // Without this check, each return to a tab would add its index once more.
    if (!seen.includes(tab)) setSeen([...seen, tab])
  }

  // A single tab needs no bar. The indicator is 72 narrower than a tab: on a screen 360 wide,
  // three tabs have 120 each and the indicator gets 48. The titles serve as keys, so they must
  // differ within a mode. The space for the panel is added only where more than one item can be
  // picked.
  return (
    <>
      {tabs.length > 1 && (
        <QTabBar
          className={styles.tabs}
          titles={tabs.map(({ title }) => title)}
          index={index}
          onTap={showTab}
          colorStyle="Black"
          indicatorWidth={width / tabs.length - 72}
          indicatorHeight={2}
        />
      )}
      {tabs.map(
        ({ title, emptyText }, tab) =>
          seen.includes(tab) && (
            <div
              key={title}
              className={styles.content}
              role="tabpanel"
              aria-label={title}
              hidden={tab !== index}
            >
              <TabItemContent
                bloc={bloc}
                items={shown[tab] ?? []}
                state={state}
                emptyText={emptyText}
                onReload={() => unawaited(bloc.album.reload(), 'loading the album again')}
                {...handlers}
              />
              {!bloc.isSingle && <PanelSpace bloc={bloc} />}
            </div>
          ),
      )}
    </>
  )
}

/** Space at the end of the grid, so that the panel does not cover the last pictures. */
function PanelSpace({ bloc }: { bloc: PhotoPickBloc }) {
  // One kept item in any place is enough to count as up.
  const isUp = useNotifier(bloc.picked.places).some(isKept)
  // React writes booleans in data attributes as the texts "true" and "false", so both attributes
  // are present in either case. Styles have to match the value, not just the attribute.
  return <div className={styles.space} data-slots={bloc.hasFixedPlaces} data-up={isUp} />
}
