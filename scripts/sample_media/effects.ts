/** The sample sound effects. */

import { bell, clap, drum, mix, type Note, noise, type Stereo, sampled, synth } from './sound.ts'

/**
 * The sound is a function, so that listing the effects computes nothing and each call starts its
 * filters from rest.
 */
interface Effect {
  readonly name: string
  readonly title: string
  readonly sound: () => Stereo
}

const turn = 2 * Math.PI

export const effects: readonly Effect[] = [
  {
    name: 'ding',
    title: '叮',
    sound: () => mix(1.6, [note(0, bell(1568, 1)), note(0.01, bell(2093, 1), 0.4)]),
  },
  {
    name: 'coins',
    title: '金币到账',
    sound: () =>
      mix(1.5, [
        note(0, bell(1976, 0.1), 0.7),
        note(0.09, bell(2637, 1)),
        note(0.3, bell(3136, 1), 0.5),
      ]),
  },
  {
    name: 'pop',
    title: '冒泡',
    // The phase holds the square of the time, so the pitch rises by 7600 Hz a second, not 3800:
    // from 420 Hz to 1332 Hz at 0.12 seconds.
    sound: () =>
      mix(0.9, [
        note(
          0,
          sampled(
            0.12,
            (time) => Math.sin(turn * (420 + 3800 * time) * time) * Math.exp(-time * 28),
          ),
        ),
      ]),
  },
  {
    name: 'whoosh',
    title: '嗖',
    sound: () => {
      const wind = noise(4)
      let [low, band] = [0, 0]
      // A resonant filter that carries `low` and `band` from sample to sample, so it needs its
      // times in order. `low` moves first, and `band` then uses the new value. The swell is 0 at
      // both ends and 1 at 0.45 seconds, where `edge` reaches 0.36.
      const sweep = sampled(0.9, (time) => {
        const swell = Math.sin((Math.PI * time) / 0.9) ** 3
        const edge = 0.04 + 0.32 * swell
        low += edge * band
        band += edge * (wind() - low - 0.5 * band)
        return band * swell
      })
      return mix(1.3, [note(0, sweep)])
    },
  },
  {
    name: 'applause',
    title: '掌声',
    sound: () => {
      const chance = noise(9)
      const claps = Array.from({ length: 420 }, () => {
        const at = 2.6 * (0.5 + 0.5 * chance())
        // Claps fade in over the first third of a second and thin out from about 2.19: one at 0.1
        // gets 0.3, one at 2.6 gets 0.42.
        const swell = Math.min(1, at * 3, (2.9 - at) * 1.4)
        return {
          at,
          sound: clap(0, 0),
          loudness: swell * (0.6 + 0.4 * chance()),
          side: chance() * 0.9,
        }
      })
      return mix(3.2, claps, 0.35)
    },
  },
  {
    name: 'drum_roll',
    title: '揭晓鼓点',
    sound: () => {
      // The last of the 44 beats falls at 1.935 seconds with loudness 0.593, which leaves a short
      // gap before the final hit at 2.05.
      const roll = Array.from({ length: 44 }, (_, beat) =>
        note(beat * 0.045, drum(190, 0.1), 0.12 + beat * 0.011),
      )
      return mix(3, [...roll, note(2.05, drum(90, 0.5), 2.4), note(2.05, clap(0, 0), 1.4)], 0.3)
    },
  },
  {
    name: 'camera_shutter',
    title: '拍照',
    sound: () => {
      const click = (seed: number) => {
        const metal = noise(seed)
        return sampled(
          0.05,
          (time) =>
            metal() * Math.exp(-time * 130) +
            0.3 * Math.sin(turn * 2400 * time) * Math.exp(-time * 160),
        )
      }
      return mix(0.9, [note(0, click(2)), note(0.075, click(6), 0.8)], 0.08)
    },
  },
  {
    name: 'boing',
    title: '弹一下',
    sound: () =>
      mix(1.4, [
        note(
          0,
          sampled(0.9, (time) => {
            // Added to the phase, this bends the pitch: it starts at 170 + 9 * 11 = 269 Hz and
            // swings ever less around 170 Hz.
            const wobble = 9 * Math.sin(turn * 11 * time) * Math.exp(-time * 3)
            return Math.sin(turn * 170 * time + wobble) * Math.exp(-time * 4.5)
          }),
        ),
      ]),
  },
  {
    name: 'wrong',
    title: '答错了',
    sound: () => mix(1.4, [note(0, synth(147, 0.22)), note(0.28, synth(110, 0.5))], 0.1),
  },
  {
    name: 'success',
    title: '通关',
    sound: () =>
      mix(
        2.2,
        [523, 659, 784, 1047].map((pitch, index) =>
          note(index * 0.11, synth(pitch, index === 3 ? 0.8 : 0.1)),
        ),
      ),
  },
]

function note(at: number, sound: Note['sound'], loudness = 1): Note {
  return { at, sound, loudness, side: 0 }
}
