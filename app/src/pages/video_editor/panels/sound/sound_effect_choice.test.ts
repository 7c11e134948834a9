/*
 * Checks that SoundEffectChoice keeps to the last tapped effect when an earlier download finishes
 * afterwards, and that a failed download ends in the failed state. The library and the audio
 * player are mocked, so the test decides when a file arrives.
 */
import { expect, test, vi } from 'vitest'
import type { SoundEffect } from '#app/model/sound_effect.ts'
import { fetchSound, findSound } from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import { SoundEffectChoice } from '#app/pages/video_editor/panels/sound/sound_effect_choice.ts'

vi.mock('#app/pages/video_editor/panels/sound/library_sounds.ts')
const play = vi.fn()
vi.mock('#packages/plumo_audio_player/index.ts', () => ({
  AudioPlayer: class {
    /**
     * Read only when a player is constructed, by which time the constant exists, although vi.mock
     * is hoisted above it.
     */
    play = play
    stop = async () => {}
    loop = async () => {}
    dispose = () => {}
  },
}))

const effect = (id: bigint): SoundEffect => ({
  id,
  name: `音效${id}`,
  musicUrl: `http://sounds.example/${id}.m4a`,
  duration: 1,
})

test('a sound effect that loads late neither plays nor replaces the last choice', async () => {
  const choice = new SoundEffectChoice()
  let arrive = (_file: string) => {}
  vi.mocked(fetchSound).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  const late = choice.choose(effect(1n))
  // The first choice must have got past findSound by now, or it would take the one-time answer
  // that is meant for the second.
  await expect.poll(() => fetchSound).toHaveBeenCalled()
  vi.mocked(findSound).mockResolvedValueOnce('/music/2.m4a')
  await choice.choose(effect(2n))
  arrive('/music/1.m4a')
  await late
  expect(choice.chosen.value).toMatchObject({ effect: { id: 2n }, file: '/music/2.m4a' })
  // Exactly one call: the file of effect 1 arrived, but was not played.
  expect(play.mock.calls).toEqual([['/music/2.m4a', { isLocal: true }]])

  vi.mocked(fetchSound).mockRejectedValueOnce(new Error('offline'))
  await choice.choose(effect(3n))
  expect(choice.chosen.value).toMatchObject({ effect: effect(3n), state: 'failed' })
})
