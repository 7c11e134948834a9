/** The voice changer: the voices that a recording or a clip can be given. */

import { type Stereo, sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { AudioChangerType } from '#proto/gen/engine/audio_pb.js'

export interface Voice {
  /** The pitch shift in semitones. */
  readonly pitch: number
  /** The formant shift in semitones: a smaller speaker, whatever the pitch. */
  readonly formants: number
  /** Starts an effect, which processes one piece after the other. */
  readonly effect?: () => (piece: Stereo) => Stereo
}

const ownVoice: Voice = { pitch: 0, formants: 0 }

const voices = new Map<AudioChangerType, Voice>([
  [AudioChangerType.AUDIO_CHANGER_MINIONS, { pitch: 9, formants: 9 }],
  [AudioChangerType.AUDIO_CHANGER_BADBOY, { pitch: 5, formants: 5 }],
  [AudioChangerType.AUDIO_CHANGER_UNCLE, { pitch: -4, formants: -3 }],
  [AudioChangerType.AUDIO_CHANGER_CUTE, { pitch: 4, formants: 2 }],
  [
    AudioChangerType.AUDIO_CHANGER_ROBOT,
    { pitch: 0, formants: 0, effect: () => ringModulator(55) },
  ],
  [
    AudioChangerType.AUDIO_CHANGER_HEAVY_MACHINERY,
    { pitch: -7, formants: -5, effect: () => ringModulator(28) },
  ],
  [AudioChangerType.AUDIO_CHANGER_ECHO, { pitch: 0, formants: 0, effect: () => echo(0.27, 0.45) }],
])

export function voiceOf(type: AudioChangerType | undefined): Voice {
  return (type && voices.get(type)) || ownVoice
}

/** Ring modulation with a low tone, which takes the melody out of a voice. */
function ringModulator(tone: number) {
  let frame = 0
  return (piece: Stereo): Stereo => {
    const first = frame
    frame += piece[0].length
    const changed = (side: Float32Array) =>
      side.map(
        (value, index) =>
          value * (0.3 + Math.sin((2 * Math.PI * tone * (first + index)) / sampleRate)),
      )
    return [changed(piece[0]), changed(piece[1])]
  }
}

/** A delay line with feedback: an echo every so many seconds, each quieter by this factor. */
function echo(seconds: number, factor: number) {
  const length = Math.round(seconds * sampleRate)
  const past = [new Float32Array(length), new Float32Array(length)] as const
  let frame = 0
  return (piece: Stereo): Stereo => {
    const first = frame
    frame += piece[0].length
    const changed = (side: 0 | 1) =>
      piece[side].map((value, index) => {
        const place = (first + index) % length
        const heard = value + factor * (past[side][place] as number)
        past[side][place] = heard
        return heard
      })
    return [changed(0), changed(1)]
  }
}
