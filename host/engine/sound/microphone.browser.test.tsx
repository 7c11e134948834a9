/*
 * Checks that `openMicrophone` gives up with a failure of its own when an `AudioContext` never
 * starts.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { openMicrophone } from '#host/engine/sound/microphone.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

vi.mock('#host/engine/firefox.ts', () => ({ isFirefox: true }))

test('Firefox without a sound output says so, instead of recording silence', async () => {
  const resume = vi.spyOn(AudioContext.prototype, 'resume')
  resume.mockReturnValue(new Promise(() => {}))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => {
    vi.useRealTimers()
    resume.mockRestore()
  })
  const { track } = openMicrophone()
  // The time limit is set before `openMicrophone` returns, so it can run out here without a wait
  // of five seconds.
  vi.runAllTimers()
  await expect(track).rejects.toMatchObject({ failure: MediaFailure.NO_SOUND_OUTPUT })
})
