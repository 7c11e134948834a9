/*
 * Lists the songs kept on the device, without a request to a server. They are read once and drawn
 * as the same rows as elsewhere, and an empty list offers a button that hands control back to the
 * parent.
 */
import { useCallback, useState } from 'react'
import type { Music } from '#app/model/music.ts'
import type { MusicPreview } from '#app/pages/video_editor/music/music_preview.ts'
import styles from '#app/pages/video_editor/music/tab/music_tabs.module.css'
import { usedMusic } from '#app/pages/video_editor/music/used_music.ts'
import { MusicClassifyItem } from '#app/pages/video_editor/music/widget/music_classify_item.tsx'
import { MusicContentErrorWidget } from '#app/pages/video_editor/music/widget/music_content_error_widget.tsx'
import { NoMoreDataView } from '#app/widgets/view_state_widget.tsx'
import { WindowedList } from '#toolkit/windowed_list.tsx'

interface MusicUsedTabProps {
  readonly preview: MusicPreview
  /** Opens the tab with all songs. */
  readonly onChoose: () => void
}

/** The songs that the user has added before. */
export function MusicUsedTab({ preview, onChoose }: MusicUsedTabProps) {
  // The function itself is passed, not its result, so the stored texts are parsed on the first
  // render only. A song added later shows up after the next mount.
  const [songs] = useState(usedMusic)
  const row = useCallback(
    (music: Music) => <MusicClassifyItem music={music} preview={preview} tabType="MY" />,
    [preview],
  )
  // Entries that cannot be read are skipped by usedMusic, so a list of nothing but such entries
  // ends here too.
  if (!songs.length) {
    return (
      <div className={styles.nothing}>
        <MusicContentErrorWidget type="Empty" onTap={onChoose} />
      </div>
    )
  }
  return (
    <div className={styles.songs}>
      <WindowedList items={songs}>{row}</WindowedList>
      <NoMoreDataView margin="11px 0" />
    </div>
  )
}
