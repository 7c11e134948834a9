/** A small synthesiser: voices that play notes, and a mixer that puts them into a room. */

export const sampleRate = 44_100

export type Sound = Float32Array<ArrayBuffer>
export type Stereo = readonly [left: Sound, right: Sound]

/** Plays one note of a frequency in Hz for so many seconds. */
export type Voice = (frequency: number, seconds: number) => Sound

export interface Note {
  readonly at: number
  readonly sound: Sound
  readonly loudness: number
  /** From -1, left, to 1, right. */
  readonly side: number
}

/** A sound from its value at each moment. */
export function sampled(seconds: number, value: (time: number) => number): Sound {
  return Float32Array.from({ length: Math.ceil(seconds * sampleRate) }, (_, index) =>
    value(index / sampleRate),
  )
}

/** The same noise each time, so that a sound can be made again. */
export function noise(seed = 1) {
  let state = seed
  return () => {
    // Math.imul and the final | 0 keep the state a signed 32-bit integer, so the division gives
    // values from -1 up to, but not including, 1.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) | 0
    return state / 2 ** 31
  }
}

const turn = 2 * Math.PI

/**
 * A plucked string (Karplus–Strong): noise that runs round in a delay line and loses its high
 * tones.
 */
export function string(brightness: number): Voice {
  return (frequency, seconds) => {
    const random = noise(Math.round(frequency * 10))
    // One period of the note, rounded to whole samples: at 441 Hz the loop holds 100. The rounding
    // makes the pitch less exact the higher the note.
    const loop = Float32Array.from({ length: Math.round(sampleRate / frequency) }, random)
    let last = 0
    const sound = new Float32Array(Math.ceil((seconds + 0.25) * sampleRate))
    for (let index = 0; index < sound.length; index += 1) {
      const place = index % loop.length
      const value = loop[place] ?? 0
      sound[index] = value * fade(index / sampleRate, seconds, 0.25)
      // Writes back a blend of this value and the one before it, for the next round to read. A
      // lower brightness dulls the tone sooner, and 0.997 lets it die away even at brightness 1.
      loop[place] = (value * brightness + last * (1 - brightness)) * 0.997
      last = value
    }
    return sound
  }
}

/**
 * Ignores the length asked for and rings for 1.6 seconds. The modulation dies faster than the tone
 * itself, so a bright strike turns into a nearly pure sine.
 */
export const bell: Voice = (frequency) =>
  sampled(1.6, (time) => {
    const ring = Math.sin(turn * frequency * 3.5 * time) * 1.4 * Math.exp(-time * 9)
    return Math.sin(turn * frequency * time + ring) * Math.exp(-time * 3.2)
  })

export const piano: Voice = (frequency, seconds) =>
  sampled(seconds + 0.4, (time) => {
    const body = [1, 0.45, 0.2, 0.1, 0.05].reduce(
      (sum, part, index) =>
        sum +
        part *
          Math.sin(turn * frequency * (index + 1) * (1 + 0.0004 * index) * time) *
          Math.exp(-time * (1.5 + index * 1.6)),
      0,
    )
    return body * Math.min(1, time * 250) * fade(time, seconds, 0.4)
  })

export const strings: Voice = (frequency, seconds) =>
  sampled(seconds + 0.5, (time) => {
    // Three copies, 0.4 percent apart, drift against each other: at 440 Hz they differ by about
    // 1.8 Hz, heard as a slow beating.
    const choir = [0.996, 1, 1.004].reduce(
      (sum, detune) =>
        sum +
        [1, 2, 3, 4, 5].reduce(
          (tone, part) => tone + Math.sin(turn * frequency * detune * part * time) / part ** 1.6,
          0,
        ),
      0,
    )
    return choir * 0.3 * Math.min(1, time / Math.min(0.5, seconds / 3)) * fade(time, seconds, 0.5)
  })

export const bass: Voice = (frequency, seconds) =>
  sampled(seconds + 0.05, (time) => {
    const tone = Math.sin(turn * frequency * time) + 0.35 * Math.sin(turn * frequency * 2 * time)
    return (
      Math.tanh(1.6 * tone) *
      Math.min(1, time * 300) *
      Math.exp(-time * 1.6) *
      fade(time, seconds, 0.05)
    )
  })

export const synth: Voice = (frequency, seconds) =>
  sampled(seconds + 0.08, (time) => {
    // Keeps overtones up to about 7000 Hz, well below half the sample rate, beyond which they
    // would fold back as false tones: 440 Hz gets the full 9 parts, 1000 Hz only 7.
    const parts = Math.max(1, Math.min(9, Math.floor(7000 / frequency)))
    let tone = 0
    for (let part = 1; part <= parts; part += 1) {
      tone += (Math.sin(turn * frequency * part * time) / part) * Math.exp(-time * part * 1.6)
    }
    return tone * 0.7 * Math.min(1, time * 400) * fade(time, seconds, 0.08)
  })

export const flute: Voice = (frequency, seconds) => {
  const breath = noise(7)
  return sampled(seconds + 0.12, (time) => {
    const shake = 0.006 * Math.sin(turn * 5.2 * time) * Math.min(1, time * 2)
    const tone =
      Math.sin(turn * frequency * time + shake * frequency * 0.2) +
      0.18 * Math.sin(turn * frequency * 2 * time) +
      0.03 * breath()
    return tone * Math.min(1, time * 18) * fade(time, seconds, 0.12)
  })
}

/**
 * The phase is counted in turns, so the pitch is its slope: 48 + 5.5 × 32 = 224 Hz at the start,
 * falling towards 48.
 */
export const kick: Voice = () =>
  sampled(
    0.35,
    (time) => Math.sin(turn * (48 * time + 5.5 * (1 - Math.exp(-time * 32)))) * Math.exp(-time * 9),
  )

export const drum: Voice = (frequency) => {
  const skin = noise(5)
  return sampled(0.7, (time) => {
    const tone = Math.sin(turn * (frequency * time + 1.2 * (1 - Math.exp(-time * 20))))
    return tone * Math.exp(-time * 6) + 0.25 * skin() * Math.exp(-time * 40)
  })
}

export const clap: Voice = () => {
  const hands = noise(3)
  return sampled(0.2, (time) => {
    // Three bursts of 8 milliseconds each, then a longer tail, like several hands that don't meet
    // at once.
    const burst = time < 0.024 ? Math.exp(-(time % 0.008) * 260) : Math.exp(-(time - 0.024) * 26)
    return hands() * burst * 0.8
  })
}

export const shaker: Voice = () => {
  const grains = noise(11)
  let last = 0
  return sampled(0.08, (time) => {
    const value = grains()
    const high = value - last
    last = value
    return high * 0.5 * Math.min(1, time * 200) * Math.exp(-time * 55)
  })
}

/** An envelope that fades out at a note's end, without a click. */
function fade(time: number, end: number, seconds: number) {
  // Stays at 1 until the note's end and falls to 0 in the given seconds after it. Voices that use
  // it lengthen their sound by the same amount, or the release would be cut off.
  return Math.min(1, Math.max(0, (end + seconds - time) / seconds))
}

/** Mixes the notes with reverb, and normalizes their level. */
export function mix(seconds: number, notes: readonly Note[], room = 0.2): Stereo {
  const sides = [-1, 1].map((side) => {
    const track = new Float32Array(Math.ceil(seconds * sampleRate))
    for (const note of notes) {
      const start = Math.round(note.at * sampleRate)
      // The squares of both shares add up to 1, so a note keeps its power wherever it stands: in
      // the middle each side gets 0.707. A position beyond -1 or 1 would make one share NaN.
      const loudness = note.loudness * Math.sqrt((1 + side * note.side) / 2)
      // Cuts a note off at the end of the track. For a note that starts later still this is
      // negative, and nothing is added.
      const length = Math.min(note.sound.length, track.length - start)
      for (let index = 0; index < length; index += 1) {
        track[start + index] = (track[start + index] ?? 0) + (note.sound[index] ?? 0) * loudness
      }
    }
    return withEcho(track, room, side)
  })
  // One peak serves both sides, so that scaling does not shift the balance between them.
  const peak = Math.max(
    ...sides.map((track) => track.reduce((most, value) => Math.max(most, Math.abs(value)), 0)),
  )
  const [left, right] = sides.map((track) =>
    track.map((value, index) => {
      const rest = (track.length - index) / sampleRate
      // Tanh rounds the peaks, which reach at most 0.8 × tanh 1.5 = 0.72, and the last 0.8 seconds
      // fade out.
      return Math.tanh((value / peak) * 1.5) * 0.8 * Math.min(1, rest / 0.8)
    }),
  )
  if (!left || !right) throw new Error('A mix has two sides')
  return [left, right]
}

/** Reverb: four echoes with feedback sound like the walls of a room. */
function withEcho(track: Sound, strength: number, side: number) {
  const wet = new Float32Array(track.length)
  for (const milliseconds of [29.7, 37.1, 41.1, 43.7]) {
    // Each side gets its own delays, which widens the room: 29.7 becomes 29.1 milliseconds, or
    // 1283 samples, on the left and 30.3, or 1336, on the right.
    const delay = Math.round(((milliseconds + side * 0.6) / 1000) * sampleRate)
    const loop = new Float32Array(track.length)
    for (let index = delay; index < track.length; index += 1) {
      // Has to run forwards, since each value feeds on the loop's own earlier output. The factor
      // must stay below 1, or the echoes would never die away.
      loop[index] = (track[index - delay] ?? 0) + 0.78 * (loop[index - delay] ?? 0)
      wet[index] = (wet[index] ?? 0) + (loop[index] ?? 0)
    }
  }
  return track.map((value, index) => value + (wet[index] ?? 0) * strength * 0.25)
}
