/*
 * Shows the current cover on a button and leads the user to the cover's pages and back. The button
 * is disabled from the tap until the whole trip has ended, so the pages cannot be opened twice. It
 * is enabled again after a failure too.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import styles from '#app/pages/video_editor/cover/video_editor_page_change_cover.module.css'
import { resendProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { openCover } from '#app/routers/video_editor_pages.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { usePictureAddress } from '#toolkit/use_picture_address.ts'

/** The button before the first clip that shows the cover, and opens the page to change it. */
export function VideoEditorPageChangeCover() {
  const picture = useEditorView(
    'VideoEditorPageChangeCover',
    ({ videoPageState }) => videoPageState.coverData,
  )
  const address = usePictureAddress(picture)
  const [isOpening, setIsOpening] = useState(false)
  const open = () => {
    setIsOpening(true)
    unawaited(
      changeCover().finally(() => setIsOpening(false)),
      'changing the cover',
    )
  }
  return (
    <button type="button" className={styles.cover} disabled={isOpening} onClick={open}>
      <span className={styles.picture}>
        {address && <img src={address} alt="" draggable={false} />}
      </span>
      修改封面
    </button>
  )
}

/** Opens the cover's pages, which use the same preview. */
async function changeCover(): Promise<void> {
  // Playback has to stop first, because the cover's pages take over the preview.
  pauseHere()
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCover)
  await openCover()
  // Runs once the pages are closed, whether or not a cover was saved, so that the preview shows
  // the project as it is now.
  await resendProject()
}
