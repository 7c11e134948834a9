/** The songs of one category of the music library. */

import { useCallback, useEffect, useRef, useState } from 'react'
import { useLeavePage } from '#app/components/standard/leave_page.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import type { Music } from '#app/model/music.ts'
import type { Classify } from '#app/pages/video_editor/music/classify.ts'
import { EditorMusicBloc } from '#app/pages/video_editor/music/editor_music_bloc.ts'
import styles from '#app/pages/video_editor/music/music_classify_detail_page.module.css'
import { useMusicPreview } from '#app/pages/video_editor/music/music_preview.ts'
import { ClassifyTitleBar } from '#app/pages/video_editor/music/widget/classify_title_bar.tsx'
import { MusicClassifyItem } from '#app/pages/video_editor/music/widget/music_classify_item.tsx'
import { MusicContentErrorWidget } from '#app/pages/video_editor/music/widget/music_content_error_widget.tsx'
import { MusicDetailTopWidget } from '#app/pages/video_editor/music/widget/music_detail_top_widget.tsx'
import { LoadingView, NoMoreDataView } from '#app/widgets/view_state_widget.tsx'
import { useDarkTop } from '#toolkit/dark_top.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * The category may be missing altogether or lack fields, so what the page reads from it can be
 * undefined: the title then falls back to an empty string, and the list is asked for without a
 * category id.
 */
interface MusicClassifyDetailPageProps {
  readonly classify?: Partial<Classify>
}

export default function MusicClassifyDetailPage({ classify = {} }: MusicClassifyDetailPageProps) {
  // Shared with the title bar, which reads this element's scroll position to fade in and scrolls
  // it back to the top. The bar is drawn outside the element, so it does not scroll away with the
  // songs.
  const scroller = useRef<HTMLDivElement>(null)
  // One handler for two buttons: the header's own, which scrolls away, and the one in the bar that
  // fades in later.
  const close = useLeavePage(undefined)
  useDarkTop()
  return (
    <div className={styles.page} data-color-style="Black">
      <div ref={scroller} className={styles.scroller}>
        <MusicDetailTopWidget classify={classify} onClose={close} />
        <Songs categoryId={classify.id} />
      </div>
      <ClassifyTitleBar scroller={scroller} title={classify.name ?? ''} onClose={close} />
    </div>
  )
}

function Songs({ categoryId }: { readonly categoryId: ServerId | undefined }) {
  // The initializer runs on the first render only, so the list stays with the category id it was
  // mounted with. Showing another category takes a new mount.
  const [bloc] = useState(() => new EditorMusicBloc(categoryId))
  const { items: songs, noMore, failure } = useNotifier(bloc.content)
  const preview = useMusicPreview()
  // Stable for as long as the bloc is, so the effect below asks for the songs once per mount and
  // not on every render.
  const load = useCallback(() => unawaited(bloc.getNewData(), 'loading a music category'), [bloc])
  useEffect(load, [load])
  const again = () => unawaited(bloc.tryAgain(), 'loading a music category again')
  const row = useCallback(
    (music: Music, index: number) => (
      <MusicClassifyItem music={music} preview={preview} isBelowHeader={index === 0} />
    ),
    [preview],
  )
  // Songs are checked before anything else, so a failure does not replace rows that are already
  // there.
  if (songs.length) {
    return (
      <>
        <WindowedList items={songs}>{row}</WindowedList>
        <NoMoreDataView margin="11px 0" />
      </>
    )
  }
  // No songs and nothing more to come means an empty category. Until that is known, the list has
  // either failed or is still loading.
  if (noMore) {
    return (
      <PMEmptyPage
        type="NoContent"
        colorStyle="Black"
        title="这个分类还没有歌曲"
        height={360}
        noNavBarOffset
      />
    )
  }
  return (
    <div className={styles.nothing}>
      {failure ? <MusicContentErrorWidget type="Error" onTap={again} /> : <LoadingView />}
    </div>
  )
}
