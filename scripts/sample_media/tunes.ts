/** The tunes of the sample music, written as rows of notes. */

import { moodTunes } from './mood_tunes.ts'
import {
  bass,
  bell,
  clap,
  drum,
  flute,
  kick,
  mix,
  type Note,
  piano,
  type Stereo,
  shaker,
  string,
  strings,
  synth,
  type Voice,
} from './sound.ts'

/**
 * Turns rows of written signs into stereo sound. A tune holds several parts, each a voice with a
 * row that repeats on its own until the tune's beats are used up. Playing expands each part into
 * notes with a start in seconds, has the voice make the sound for each pitch and length, and hands
 * all the notes to the mixer together. Beats become seconds only at that point, so the speed of a
 * tune can be changed without touching its rows.
 */
interface Part {
  readonly voice: Voice
  readonly loudness: number
  readonly side?: number
  /** Beats from one sign to the next. */
  readonly step: number
  /**
   * Signs apart by blanks, repeated until the tune ends: a note (C4), several at once (C4+E4),
   * "-" to let it sound on, "." for silence, "x" for a beat without pitch.
   */
  readonly notes: string
}

export interface Tune {
  readonly name: string
  readonly beatsPerMinute: number
  /**
   * The length of the whole tune. Rows are cut off here wherever they stand, so a row fits evenly
   * only if its signs times its step divide this number: 32 signs of half a beat make 16 beats and
   * run three times in 48.
   */
  readonly beats: number
  readonly parts: readonly Part[]
}

/**
 * Rests at the start of a row delay its entry: 32 of them at half a beat keep a part silent for 16
 * beats. They belong to the row, so they return whenever it repeats.
 */
export const tunes: readonly Tune[] = [
  {
    name: '晴天散步',
    beatsPerMinute: 112,
    beats: 48,
    parts: [
      {
        voice: string(0.5),
        loudness: 0.34,
        side: -0.3,
        step: 0.5,
        notes: `C4+E4+G4 . G4+C5 C4+E4 . G4+C5 C4+E4+G4 G4+C5 B3+D4+G4 . G4+B4 B3+D4 . G4+B4 B3+D4+G4 G4+B4
          A3+C4+E4 . E4+A4 A3+C4 . E4+A4 A3+C4+E4 E4+A4 A3+C4+F4 . F4+A4 A3+C4 . F4+A4 A3+C4+F4 F4+A4`,
      },
      {
        voice: bell,
        loudness: 0.3,
        side: 0.35,
        step: 0.5,
        notes: `E5 - G5 - E5 D5 C5 - D5 - G5 - D5 - B4 - C5 - E5 - C5 B4 A4 - A4 - C5 - F5 E5 D5 -
          E5 - G5 A5 G5 E5 C5 - D5 - G5 B5 A5 - G5 - E5 - C5 E5 A5 - G5 - F5 - E5 - D5 - - -`,
      },
      { voice: bass, loudness: 0.4, step: 1, notes: 'C3 - G2 - G2 - D3 - A2 - E3 - F2 - C3 -' },
      { voice: clap, loudness: 0.2, side: 0.1, step: 1, notes: '. x' },
      { voice: shaker, loudness: 0.22, side: -0.4, step: 0.5, notes: 'x x x x' },
    ],
  },
  {
    name: '全速前进',
    beatsPerMinute: 126,
    beats: 48,
    parts: [
      { voice: kick, loudness: 0.85, step: 1, notes: 'x' },
      { voice: clap, loudness: 0.32, step: 1, notes: '. x' },
      { voice: shaker, loudness: 0.4, side: 0.3, step: 0.5, notes: '. x' },
      {
        voice: bass,
        loudness: 0.42,
        step: 0.5,
        notes: '. A2 . A2 . A2 . A2 . F2 . F2 . F2 . F2 . C3 . C3 . C3 . C3 . G2 . G2 . G2 . G2',
      },
      {
        voice: synth,
        loudness: 0.2,
        side: -0.4,
        step: 0.25,
        notes: `A4 C5 E5 A5 E5 C5 A4 C5 E5 A5 E5 C5 A4 C5 E5 C5 A4 C5 F5 A5 F5 C5 A4 C5 F5 A5 F5 C5 A4 C5 F5 C5
          G4 C5 E5 G5 E5 C5 G4 C5 E5 G5 E5 C5 G4 C5 E5 C5 G4 B4 D5 G5 D5 B4 G4 B4 D5 G5 D5 B4 G4 B4 D5 B4`,
      },
      {
        voice: synth,
        loudness: 0.26,
        side: 0.3,
        step: 0.5,
        notes: `${'. '.repeat(32)}A5 - - E5 G5 - A5 - C6 - - A5 G5 - F5 - G5 - - E5 D5 - C5 - D5 - - B4 D5 - G5 -`,
      },
    ],
  },
  {
    name: '窗边的光',
    beatsPerMinute: 76,
    beats: 32,
    parts: [
      {
        voice: piano,
        loudness: 0.42,
        side: -0.2,
        step: 0.5,
        notes: `F3 C4 A4 C5 E5 C5 A4 C4 E3 B3 G4 B4 D5 B4 G4 B3 D3 A3 F4 A4 C5 A4 F4 A3 C3 G3 E4 G4 B4 G4 E4 G3`,
      },
      {
        voice: piano,
        loudness: 0.4,
        side: 0.25,
        step: 1,
        notes: `${'. '.repeat(8)}A5 - G5 E5 G5 - D5 - F5 - E5 C5 E5 - - - C6 - A5 G5 B5 - - G5`,
      },
      {
        voice: strings,
        loudness: 0.13,
        step: 4,
        notes: 'F3+A3+C4+E4 E3+G3+B3+D4 D3+F3+A3+C4 C3+E3+G3+B3',
      },
    ],
  },
  {
    name: '山间清风',
    beatsPerMinute: 84,
    beats: 32,
    parts: [
      {
        voice: string(0.62),
        loudness: 0.42,
        side: -0.3,
        step: 0.5,
        notes: `G3 D4 G4 A4 B4 D5 B4 A4 E3 B3 E4 G4 A4 B4 A4 G4 C3 G3 E4 G4 A4 G4 E4 D4 D3 A3 D4 E4 G4 A4 G4 E4`,
      },
      {
        voice: flute,
        loudness: 0.2,
        side: 0.3,
        step: 0.5,
        notes: `D5 - - E5 G5 - E5 D5 B4 - - - A4 B4 D5 - E5 - G5 - A5 - G5 E5 D5 - - - - - . .
          B5 - - A5 G5 - E5 - G5 - - - E5 D5 B4 - A4 - B4 D5 E5 - D5 B4 A4 - G4 - - - . .`,
      },
      { voice: drum, loudness: 0.2, step: 1, notes: 'G2 . . D3 G2 . D3 .' },
    ],
  },
  {
    name: '决胜时刻',
    beatsPerMinute: 104,
    beats: 40,
    parts: [
      {
        voice: strings,
        loudness: 0.2,
        side: -0.3,
        step: 0.5,
        notes: `D4 D4 F4 D4 A4 D4 F4 D4 D4 D4 F4 D4 Bb4 D4 F4 D4 C4 C4 F4 C4 A4 C4 F4 C4 C4 C4 E4 C4 G4 C4 E4 C4`,
      },
      {
        voice: strings,
        loudness: 0.2,
        side: 0.25,
        step: 2,
        notes: '. . . . . . . . D5 F5 Bb4 D5 C5 A4 G4 C5 A5 F5 D5 Bb4',
      },
      { voice: bass, loudness: 0.42, step: 2, notes: 'D2 D2 Bb1 Bb1 F2 F2 C2 C2' },
      {
        voice: drum,
        loudness: 0.5,
        side: 0.1,
        step: 0.5,
        notes: 'D2 . . D2 . . D2 A2 D2 . . D2 D2 . A2 A2',
      },
      { voice: clap, loudness: 0.2, step: 1, notes: '. . . x' },
    ],
  },
  {
    name: '小猫偷鱼',
    beatsPerMinute: 132,
    beats: 40,
    parts: [
      {
        voice: bass,
        loudness: 0.5,
        step: 1,
        notes: 'C2 G2 C2 G2 A1 E2 A1 E2 D2 A2 D2 A2 G1 D2 G1 B1',
      },
      {
        voice: string(0.42),
        loudness: 0.36,
        side: -0.35,
        step: 0.5,
        notes:
          '. E4+G4 . E4+G4 . E4+G4 . E4+G4 . C4+E4 . C4+E4 . C4+E4 . C4+E4 . F4+A4 . F4+A4 . F4+A4 . F4+A4 . D4+F4 . D4+F4 . D4+F4 . D4+F4',
      },
      {
        voice: bell,
        loudness: 0.3,
        side: 0.3,
        step: 0.5,
        notes: `G5 . E5 . G5 A5 G5 . E5 . C5 . E5 . . . F5 . D5 . F5 G5 F5 . D5 . B4 . G4 . . .
          C6 B5 C6 . G5 . E5 . A5 G#5 A5 . E5 . C5 . D5 . F5 . A5 . F5 . G5 F5 D5 B4 C5 . . .`,
      },
      { voice: shaker, loudness: 0.3, side: 0.4, step: 0.5, notes: 'x . x x' },
    ],
  },
  ...moodTunes,
]

export function secondsOf({ beats, beatsPerMinute }: Tune) {
  // The extra 1.2 seconds leave room for the last notes to fade after the final beat. 48 beats at
  // 112 a minute take 25.7 seconds, which makes 26.9 in all.
  return (beats * 60) / beatsPerMinute + 1.2
}

/** Plays a tune, or its beginning. */
export function play(tune: Tune, seconds = secondsOf(tune)): Stereo {
  // The length of a beat in seconds, which turns steps and places into time.
  const beat = 60 / tune.beatsPerMinute
  const notes = tune.parts.flatMap((part) => notesOf(part, tune.beats, beat))
  // Notes that would start at or after the end are dropped. One that starts earlier is passed on
  // at its full length, even if it reaches past the end. Asking for more than the tune's own
  // length adds no further notes.
  return mix(
    seconds,
    notes.filter(({ at }) => at < seconds),
  )
}

function notesOf({ voice, loudness, side = 0, step, notes }: Part, beats: number, beat: number) {
  const signs = notes.trim().split(/\s+/)
  // Sounds are kept by pitch and length, so a repeated note is made only once. The map belongs to
  // a single part, because its keys do not name the voice. Notes with the same key share one sound
  // object: whoever changes it changes them all.
  const sounds = new Map<string, ReturnType<Voice>>()
  const played: Note[] = []
  // The place counts on through the repeats and is multiplied anew each time, so rounding errors
  // do not add up over a long tune.
  for (let place = 0; place * step < beats; place += 1) {
    const sign = signs[place % signs.length] ?? '.'
    // A "-" has already been counted by the note before it. After a silence it has nothing to
    // lengthen and stays silent.
    if (sign === '.' || sign === '-') continue
    let steps = 1
    // Counts the signs that hold this note, also across the end of the row, so a row that began
    // with "-" would lengthen its last note. The search ends at the latest when it comes round to
    // the note itself, which is no "-".
    while (signs[(place + steps) % signs.length] === '-') steps += 1
    for (const pitch of sign.split('+')) {
      const key = `${pitch} ${steps}`
      // The voice gets the full length in seconds: "C3 -" at one beat per sign and 112 beats a
      // minute lasts 2 × 0.536 = 1.07.
      const sound = sounds.get(key) ?? voice(frequencyOf(pitch), steps * step * beat)
      sounds.set(key, sound)
      // The notes of a chord such as C4+E4 share one start, and each has the full loudness of the
      // part, so chords come out stronger than single notes.
      played.push({ at: place * step * beat, sound, loudness, side })
    }
  }
  return played
}

/** The frequency of a note such as "Bb3"; a beat without pitch has none. */
function frequencyOf(note: string) {
  // Anything that is not a capital letter from A to G, perhaps a sharp or flat, and one digit
  // fails to match, and the empty list then leaves the letter blank. A misspelt note is therefore
  // treated like "x".
  const [, letter = '', sign, octave] = /^([A-G])([#b]?)(\d)$/.exec(note) ?? []
  const halfTone = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 }[letter]
  // Compared with undefined because C counts as 0, which is a valid half tone.
  if (halfTone === undefined) return 0
  const shift = { '#': 1, b: -1 }[sign ?? ''] ?? 0
  // Equal temperament, measured from A4 at 440: each half tone is a twelfth of an octave, and an
  // octave doubles the frequency. For "Bb3" this gives 11 - 1 - 9 = 1 half tone, less one octave,
  // so 440 × 2 to the power of -11/12, about 233.
  return 440 * 2 ** ((halfTone + shift - 9) / 12 + Number(octave) - 4)
}
