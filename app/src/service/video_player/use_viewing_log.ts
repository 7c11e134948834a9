/** Records how a user watches a video: the first start, each pause, each round and the end. */

import { useEffect, useEffectEvent } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'

/** A film that is over at once does not fill the records with its rounds. */
const roundInterval = 500

export function useViewingLog(
  controller: BQVideoPlayerUIController,
  video: VideoInfo,
  isViewed: boolean,
): void {
  const log = useEffectEvent((action: string, more: object = {}) => {
    const otherInfo = {
      opus_point: Math.trunc(controller.progress),
      opus_play_duration: controller.stPlayedDurationMs,
      ...more,
    }
    Logger.addClickEventLog(action, LoggerParams.getParams({ otherInfo, model: video }))
  })

  useEffect(() => {
    if (!isViewed) return
    let hasStarted = false
    let lastRound = 0
    const follow = (isPlaying: boolean) => {
      if (isPlaying) {
        log(LogConstant.kActionVideoPlay, hasStarted ? {} : { isAuto: '1' })
        hasStarted = true
      } else if (hasStarted) {
        log(LogConstant.kActionVideoPause)
      }
      if (!controller.isCompleted || Date.now() - lastRound <= roundInterval) return
      lastRound = Date.now()
      log(LogConstant.kActionVideoResume, { opus_play_duration: undefined })
    }
    if (controller.playingNotifier.value) follow(true)
    const leave = controller.playingNotifier.listen(follow)
    return () => {
      leave()
      if (hasStarted) log(LogConstant.kActionVideoOver)
    }
  }, [controller, isViewed])
}
