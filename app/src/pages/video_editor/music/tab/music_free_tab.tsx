/*
 * Shows the songs of a bloc that its parent creates, and starts loading them when it is mounted.
 * The bloc itself is handed to PagedListView as the list, together with the views for loading and
 * failure and the texts for an empty or finished list. The error view's button leads back to the
 * bloc through tryAgain.
 */
import { useCallback, useEffect } from 'react'
import type { Music } from '#app/model/music.ts'
import type { EditorMusicBloc } from '#app/pages/video_editor/music/editor_music_bloc.ts'
import type { MusicPreview } from '#app/pages/video_editor/music/music_preview.ts'
import styles from '#app/pages/video_editor/music/tab/music_tabs.module.css'
import { MusicClassifyItem } from '#app/pages/video_editor/music/widget/music_classify_item.tsx'
import { MusicContentErrorWidget } from '#app/pages/video_editor/music/widget/music_content_error_widget.tsx'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

interface MusicFreeTabProps {
  readonly bloc: EditorMusicBloc
  readonly preview: MusicPreview
}

/** All songs of the server. */
export function MusicFreeTab({ bloc, preview }: MusicFreeTabProps) {
  // Depends on the bloc alone, so rendering again does not load again. A new mount does, even with
  // the same bloc.
  const load = useCallback(() => unawaited(bloc.getNewData(), 'loading music'), [bloc])
  useEffect(load, [load])
  const again = () => unawaited(bloc.tryAgain(), 'loading music again')
  // Keeps its identity while the preview stays the same, so a render of this tab does not hand the
  // list a new row function.
  const row = useCallback(
    (music: Music) => <MusicClassifyItem music={music} preview={preview} tabType="ALL" />,
    [preview],
  )
  return (
    <div className={styles.songs}>
      <PagedListView
        list={bloc}
        loading={
          <div className={styles.nothing}>
            <LoadingView />
          </div>
        }
        failed={
          <div className={styles.nothing}>
            <MusicContentErrorWidget type="Error" onTap={again} />
          </div>
        }
        emptyTitle="还没有歌曲"
        emptyHeight={360}
        colorStyle="Black"
        noMoreText="没有更多了哦"
      >
        {row}
      </PagedListView>
    </div>
  )
}
