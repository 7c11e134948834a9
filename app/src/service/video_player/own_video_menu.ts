/** The sheets of actions for a user's own video. */

import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { publishVideo, saveVideoToAlbum } from '#app/service/video_player/own_video_actions.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The caller's part in the menu: deletion is left to it entirely, while the other two callbacks
 * only announce an action that runs here.
 */
interface OwnVideoMenu {
  readonly onDelete: () => void
  /** Called when the action begins. */
  readonly onPublish?: () => void
  readonly onSave?: () => void
}

export function showOwnVideoMenu(
  video: VideoInfo,
  { onDelete, onPublish, onSave }: OwnVideoMenu,
): void {
  const publish = () => {
    // The caller hears of it before the work starts. Nothing waits for publishVideo, which catches
    // its own failures and shows them as toasts.
    onPublish?.()
    unawaited(publishVideo(video), 'publishing a video')
  }
  const save = () => {
    onSave?.()
    unawaited(saveVideoToAlbum(video), 'saving a video')
  }
  // Position ties a title, its colour and its handler together: the sheet gives back an index, so
  // 1 stands for '下载' and runs save. A new entry needs a colour at the same place in actionColors.
  const actions = [
    { title: '发布至青禾', run: publish },
    { title: '下载', run: save },
    { title: '删除', run: () => askToDeleteVideo(onDelete) },
  ]
  showBottomDialog({
    actionTitles: actions.map(({ title }) => title),
    actionColors: ['#007aff', '#222222', '#222222'],
    colorStyle: 'White',
    dismissCallBack: (index) => actions[index]?.run(),
  })
}

export function askToDeleteVideo(onDelete: () => void): void {
  showBottomDialog({
    title: '确定要删除这个作品吗',
    actionTitles: ['删除'],
    colorStyle: 'White',
    isWarningAction: true,
    dismissCallBack: onDelete,
  })
}
