import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import * as Logger from '#app/logger/logger.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { useViewingLog } from '#app/service/video_player/use_viewing_log.ts'
import { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'

vi.mock('#app/logger/logger.ts', { spy: true })

const video = readVideoInfo({})

function Film({ controller, isCase }: { controller: BQVideoPlayerUIController; isCase: boolean }) {
  useViewingLog(controller, video, { isCase })
  return null
}

test.each([
  { isCase: false, firstStart: '1' },
  { isCase: true, firstStart: undefined },
])('the first start is marked, but not that of a case: $isCase', ({ isCase, firstStart }) => {
  const recorded = vi.mocked(Logger.addClickEventLog).mockClear()
  const controller = new BQVideoPlayerUIController()
  const root = createRoot(document.body)
  flushSync(() => root.render(<Film controller={controller} isCase={isCase} />))
  for (const isViewed of [true, false, true]) controller.viewingNotifier.value = isViewed
  expect(recorded.mock.calls.map(([action, params]) => [action, params?.isAuto])).toEqual([
    ['VIDEO_PLAY', firstStart],
    ['VIDEO_PAUSE', undefined],
    ['VIDEO_PLAY', undefined],
  ])
  root.unmount()
})
