/** Records how a user watches a video: the first start, each pause, each repetition and the end. */

import { useEffect, useEffectEvent, useRef } from 'react'
import type { Params } from '#app/logger/event_record.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'

/**
 * Milliseconds between two recorded repetitions, so that very short films do not flood the records.
 */
const roundInterval = 500

interface ViewingLogOptions {
  /** False for a video of a list that is not in view. */
  readonly isViewed?: boolean
  /**
   * Whether it is the film of a case. Its records hold the length of the film instead of the time
   * played, and do not say that it started by itself.
   */
  readonly isCase?: boolean
}

export function useViewingLog(
  controller: BQVideoPlayerUIController,
  video: VideoInfo,
  { isViewed = true, isCase = false }: ViewingLogOptions = {},
): void {
  const log = useEffectEvent((action: string, place: Params) =>
    Logger.addClickEventLog(action, LoggerParams.getParams({ otherInfo: place, model: video })),
  )

  const hasStarted = useRef(false)
  useEffect(() => {
    if (!isViewed) return
    let place: Params | undefined
    let lastRound = Number.NEGATIVE_INFINITY
    const findPlace = () => ({
      opus_point: Math.trunc(controller.progress),
      opus_play_duration: isCase ? controller.duration : controller.stPlayedDurationMs,
    })
    const onViewing = (isPlaying: boolean) => {
      if (!place && !isPlaying) return
      place = findPlace()
      const isAuto = !hasStarted.current && !isCase
      hasStarted.current = true
      if (!isPlaying) log(LogConstant.kActionVideoPause, place)
      else log(LogConstant.kActionVideoPlay, isAuto ? { ...place, isAuto: '1' } : place)
      if (!controller.isCompleted || performance.now() - lastRound <= roundInterval) return
      lastRound = performance.now()
      log(LogConstant.kActionVideoResume, isCase ? place : { opus_point: place.opus_point })
    }
    const { viewingNotifier } = controller
    if (viewingNotifier.value) onViewing(true)
    const leave = viewingNotifier.listen(onViewing)
    return () => {
      leave()
      if (!place) return
      // The player may have been removed with its page; the film was paused before that.
      if (controller.isRendered) place = findPlace()
      if (viewingNotifier.value) log(LogConstant.kActionVideoPause, place)
      log(LogConstant.kActionVideoOver, place)
    }
  }, [controller, isViewed, isCase])
}
