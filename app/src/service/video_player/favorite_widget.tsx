/** The button with what a user can do with an own video. */

import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { publishVideo, saveVideoToAlbum } from '#app/service/video_player/own_video_actions.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export function FavoriteWidget({ video, onDelete }: { video: VideoInfo; onDelete: () => void }) {
  const { close } = useRoute()

  const askToDelete = () =>
    showBottomDialog({
      title: '确定要删除这个作品吗',
      actionTitles: ['删除'],
      colorStyle: 'White',
      isWarningAction: true,
      dismissCallBack() {
        onDelete()
        close()
      },
    })
  const save = () => {
    const otherInfo = { tab: '', photo_id: video.photoId ?? '', index: '0' }
    Logger.addClickEventLog(
      LogConstant.kActionClickMyMicroFilmDownload,
      LoggerParams.getParams({ otherInfo }),
    )
    unawaited(saveVideoToAlbum(video), 'saving a video')
  }
  const actions = [
    { title: '发布至青禾', run: () => unawaited(publishVideo(video), 'publishing a video') },
    { title: '下载', run: save },
    { title: '删除', run: askToDelete },
  ]

  return (
    <button
      type="button"
      aria-label="更多操作"
      onClick={() =>
        showBottomDialog({
          actionTitles: actions.map(({ title }) => title),
          actionColors: ['#007aff', '#222222', '#222222'],
          colorStyle: 'White',
          dismissCallBack: (index) => actions[index]?.run(),
        })
      }
    >
      <img src={imgNoX('my_video_list_more_icon')} alt="" width={32} height={32} />
    </button>
  )
}
