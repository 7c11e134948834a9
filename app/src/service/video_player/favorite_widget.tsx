/** The button that opens the actions for one of the user's own videos. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { showOwnVideoMenu } from '#app/service/video_player/own_video_menu.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

export function FavoriteWidget({ video, onDelete }: { video: VideoInfo; onDelete: () => void }) {
  const { close } = useRoute()
  const showMenu = () =>
    showOwnVideoMenu(video, {
      onSave() {
        const otherInfo = { tab: '', photo_id: video.photoId ?? '', index: '0' }
        Logger.addClickEventLog(
          LogConstant.kActionClickMyMicroFilmDownload,
          LoggerParams.getParams({ otherInfo }),
        )
      },
      onDelete() {
        onDelete()
        close()
      },
    })
  return (
    <button type="button" aria-label="更多操作" onClick={showMenu}>
      <img src={imgNoX('my_video_list_more_icon')} alt="" width={32} height={32} />
    </button>
  )
}
