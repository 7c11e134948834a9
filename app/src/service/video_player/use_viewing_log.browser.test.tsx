/*
 * Checks the events that useViewingLog sends, in their order, by setting the controller's
 * viewingNotifier by hand. No film is played: a component without output just gives the hook a
 * place to run.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import * as Logger from '#app/logger/logger.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { useViewingLog } from '#app/service/video_player/use_viewing_log.ts'
import { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'

// With `spy` the real functions still run, and their calls are kept.
vi.mock('#app/logger/logger.ts', { spy: true })

const video = readVideoInfo({})

interface FilmProps {
  controller: BQVideoPlayerUIController
  isCase: boolean
  isViewed?: boolean
}

function Film({ controller, isCase, isViewed = true }: FilmProps) {
  useViewingLog(controller, video, { isCase, isViewed })
  return null
}

test.each([
  { isCase: false, firstStart: '1' },
  { isCase: true, firstStart: undefined },
])('the first start is marked, but not that of a case: $isCase', ({ isCase, firstStart }) => {
  // Both cases share the spy, so the calls of the first must not count in the second.
  const recorded = vi.mocked(Logger.addClickEventLog).mockClear()
  const controller = new BQVideoPlayerUIController()
  const root = createRoot(document.body)
  const show = (isViewed: boolean) =>
    flushSync(() =>
      root.render(<Film controller={controller} isCase={isCase} isViewed={isViewed} />),
    )
  show(true)
  for (const isPlaying of [true, false, true, false]) controller.viewingNotifier.value = isPlaying
  // Another video of the list comes into view, and then this one again.
  show(false)
  show(true)
  // The hook still remembers the first start, so this one carries no isAuto.
  controller.viewingNotifier.value = true
  expect(recorded.mock.calls.map(([action, params]) => [action, params?.isAuto])).toEqual([
    ['VIDEO_PLAY', firstStart],
    ['VIDEO_PAUSE', undefined],
    ['VIDEO_PLAY', undefined],
    ['VIDEO_PAUSE', undefined],
    ['VIDEO_OVER', undefined],
    ['VIDEO_PLAY', undefined],
  ])
  root.unmount()
})
