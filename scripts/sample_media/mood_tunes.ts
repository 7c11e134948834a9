/** Tunes for the moods of the music library; `tunes.ts` says how they are written. */

import {
  bass,
  bell,
  clap,
  drum,
  flute,
  kick,
  piano,
  shaker,
  string,
  strings,
  synth,
} from './sound.ts'
import type { Tune } from './tunes.ts'

/**
 * string takes a number and returns a voice, whereas piano, bell and the other voices go into a
 * part as they are. Both parts of 木吉他小调 share this one voice, so a change to 0.58 alters the
 * accompaniment and the melody together and keeps them sounding like the same instrument.
 */
const guitar = string(0.58)
/**
 * Serves two tunes, 谁在敲门 and 小火车, so a new number here changes both. 变身 builds its own voice in
 * place with string(0.5) and is not affected. These two constants have to stand above moodTunes,
 * because the array reads them while the module loads; moved below it, they would still be
 * uninitialised and the import would throw.
 */
const pizzicato = string(0.3)

/**
 * Playing time follows from beats and beatsPerMinute: 48 beats at 144 give 48 / 144 × 60 = 20
 * seconds, and the other tunes land between about 19 and 21, so a new tempo needs a matching
 * beats. A pattern lasts its number of entries times step, and a - or . takes up a step just as a
 * note does. In 像素冒险 the melody has 64 entries of 0.5, or 32 beats, the synth bass 32 entries, or
 * 16 beats, and the kick one beat. Adding or dropping a single entry shifts that part against the
 * others.
 */
export const moodTunes: readonly Tune[] = [
  {
    name: '像素冒险',
    beatsPerMinute: 144,
    beats: 48,
    parts: [
      {
        voice: synth,
        loudness: 0.26,
        side: 0.25,
        step: 0.5,
        notes: `C5 E5 G5 C6 - G5 E5 G5 A4 C5 E5 A5 - E5 C5 E5 F4 A4 C5 F5 - C5 A4 C5 G4 B4 D5 G5 - A5 B5 -
          E6 - D6 C6 - G5 C6 - C6 - B5 A5 - E5 A5 - A5 - G5 F5 - C5 F5 - G5 A5 B5 D6 - B5 G5 -`,
      },
      {
        voice: synth,
        loudness: 0.3,
        side: -0.2,
        step: 0.5,
        notes: `C3 . C4 C3 . C3 C4 . A2 . A3 A2 . A2 A3 . F2 . F3 F2 . F2 F3 . G2 . G3 G2 . G2 G3 B3`,
      },
      { voice: kick, loudness: 0.6, step: 1, notes: 'x' },
      { voice: clap, loudness: 0.22, step: 1, notes: '. x' },
      { voice: shaker, loudness: 0.25, side: -0.4, step: 0.5, notes: '. x' },
    ],
  },
  {
    name: '门后的人',
    beatsPerMinute: 70,
    beats: 24,
    parts: [
      {
        voice: piano,
        loudness: 0.4,
        side: -0.2,
        step: 0.5,
        notes: `A2 E3 A3 C4 E4 C4 A3 E3 F2 C3 F3 A3 C4 A3 F3 C3 D3 A3 D4 F4 A4 F4 D4 A3 E2 B2 E3 G#3 B3 G#3 E3 B2`,
      },
      {
        voice: piano,
        loudness: 0.36,
        side: 0.25,
        step: 1,
        notes: '. . E5 - C5 - A4 - D5 - F5 E5 B4 - G#4 -',
      },
      { voice: strings, loudness: 0.12, step: 4, notes: 'A3+C4 F3+A3 D3+F3 E3+G#3' },
    ],
  },
  {
    name: '木吉他小调',
    beatsPerMinute: 96,
    beats: 32,
    parts: [
      {
        voice: guitar,
        loudness: 0.44,
        side: -0.25,
        step: 0.5,
        notes: `A2 E3 A3 C4 E4 C4 A3 E3 G2 D3 G3 B3 D4 B3 G3 D3 F2 C3 F3 A3 C4 A3 F3 C3 E2 B2 E3 G#3 B3 G#3 E3 B2`,
      },
      {
        voice: guitar,
        loudness: 0.4,
        side: 0.3,
        step: 0.5,
        notes: `E5 - - D5 C5 - A4 - B4 - - C5 D5 - G4 - A4 - C5 - F5 - E5 C5 B4 - - - G#4 - B4 -
          C5 - E5 - A5 - G5 E5 D5 - B4 - G5 - F5 D5 C5 - F5 - A5 - G5 F5 E5 - - - - - . .`,
      },
    ],
  },
  {
    name: '第一次牵手',
    beatsPerMinute: 108,
    beats: 36,
    parts: [
      {
        voice: piano,
        loudness: 0.36,
        side: -0.2,
        step: 1,
        notes: `D3 F#4+A4 F#4+A4 B2 D4+F#4 D4+F#4 G2 B3+D4 B3+D4 A2 C#4+E4 C#4+E4`,
      },
      {
        voice: flute,
        loudness: 0.2,
        side: 0.25,
        step: 1,
        notes: `F#5 - E5 D5 - F#5 B5 - A5 E5 - - A5 - F#5 D5 - F#5 G5 - F#5 E5 - -`,
      },
      { voice: strings, loudness: 0.12, step: 3, notes: 'F#4+A4 D4+F#4 B3+D4 C#4+E4' },
    ],
  },
  {
    name: '外婆的院子',
    beatsPerMinute: 72,
    beats: 24,
    parts: [
      {
        voice: piano,
        loudness: 0.4,
        side: -0.2,
        step: 0.5,
        notes: `C3 G3 C4 E4 B2 G3 B3 D4 A2 E3 A3 C4 E3 B3 E4 G4 F2 C3 F3 A3 E3 C4 E4 G4 F3 C4 F4 A4 G3 D4 G4 B4`,
      },
      {
        voice: flute,
        loudness: 0.19,
        side: 0.2,
        step: 0.5,
        notes: `E5 - - - D5 - G5 - C5 - - D5 E5 - B4 - A4 - C5 - G4 - C5 E5 F5 - E5 D5 D5 - - .`,
      },
      { voice: strings, loudness: 0.14, step: 4, notes: 'E4+G4 C4+E4 A3+C4 A3+D4' },
    ],
  },
  {
    name: '谁在敲门',
    beatsPerMinute: 100,
    beats: 32,
    parts: [
      {
        voice: pizzicato,
        loudness: 0.5,
        side: -0.25,
        step: 0.5,
        notes: `A3 . . C4 . . B3 . A3 . . C4 . Eb4 D4 . G#3 . . B3 . . A3 . G#3 . . F4 . E4 . .`,
      },
      { voice: bass, loudness: 0.4, step: 1, notes: 'A2 . . . A2 . . . E2 . . . E2 . G#2 .' },
      { voice: bell, loudness: 0.12, side: 0.5, step: 2, notes: '. . . E6 . . . D#6' },
      { voice: drum, loudness: 0.3, step: 0.5, notes: '. . . . . . . . . . . . A2 . A2 A2' },
      { voice: shaker, loudness: 0.3, side: 0.4, step: 0.5, notes: '. x . .' },
    ],
  },
  {
    name: '空座位',
    beatsPerMinute: 62,
    beats: 20,
    parts: [
      {
        voice: piano,
        loudness: 0.42,
        side: -0.15,
        step: 0.5,
        notes: `D3 A3 D4 F4 - - A3 - Bb2 F3 Bb3 D4 - - F3 - G2 D3 G3 Bb3 - - D3 - A2 E3 A3 C#4 - - E3 -`,
      },
      {
        voice: strings,
        loudness: 0.18,
        side: 0.2,
        step: 1,
        notes: 'A4 - F4 - D5 - Bb4 - Bb4 A4 G4 - E4 - A4 -',
      },
    ],
  },
  {
    name: '远征',
    beatsPerMinute: 92,
    beats: 32,
    parts: [
      {
        voice: strings,
        loudness: 0.18,
        side: -0.3,
        step: 0.5,
        notes: `D4 D4 A3 D4 F4 D4 A3 D4 F4 F4 C4 F4 A4 F4 C4 F4 Bb3 Bb3 F3 Bb3 D4 Bb3 F3 Bb3 C4 C4 G3 C4 E4 C4 G3 C4`,
      },
      {
        voice: synth,
        loudness: 0.28,
        side: 0.15,
        step: 1,
        notes: `D4+A4 - - A4 A4+C5 - - G4 F4+Bb4 - - D5 E4+C5 - - -
          D5+F5 - - E5 C5+A5 - G5 F5 D5+F5 - - D5 E5+G5 - - -`,
      },
      { voice: bass, loudness: 0.45, step: 4, notes: 'D2 F2 Bb1 C2' },
      { voice: drum, loudness: 0.6, step: 0.5, notes: 'D2 . . D2 D2 . . . D2 . . D2 D2 . A2 A2' },
      { voice: clap, loudness: 0.18, step: 1, notes: '. . x .' },
    ],
  },
  {
    name: '旧宅',
    beatsPerMinute: 54,
    beats: 18,
    parts: [
      { voice: strings, loudness: 0.2, step: 4, notes: 'C3+Db3+G3 B2+C3+F#3' },
      { voice: bass, loudness: 0.4, step: 2, notes: 'C2 - . . B1 - . .' },
      {
        voice: bell,
        loudness: 0.14,
        side: 0.5,
        step: 1,
        notes: '. . Eb6 D6 . . . Ab5 . . B5 C6 . . F#5 .',
      },
      { voice: drum, loudness: 0.4, step: 0.5, notes: 'C2 C2 . . . . . .' },
      { voice: shaker, loudness: 0.2, side: -0.6, step: 0.5, notes: '. . . . . x . .' },
    ],
  },
  {
    name: '睡前故事',
    beatsPerMinute: 84,
    beats: 27,
    parts: [
      {
        voice: bell,
        loudness: 0.3,
        side: 0.2,
        step: 1,
        notes: `A5 - C6 G5 - - F5 - A5 E5 - - D5 - F5 C5 - A5 G5 - F5 G5 - -`,
      },
      {
        voice: bell,
        loudness: 0.16,
        side: -0.25,
        step: 0.5,
        notes: `F4 C5 A4 C5 A4 C5 C4 G4 E4 G4 E4 G4 D4 A4 F4 A4 F4 A4 A3 E4 C4 E4 C4 E4
          Bb3 F4 D4 F4 D4 F4 F4 C5 A4 C5 A4 C5 G4 D5 Bb4 D5 Bb4 D5 C4 G4 E4 G4 E4 G4`,
      },
      {
        voice: strings,
        loudness: 0.08,
        step: 3,
        notes: 'F4+A4 E4+G4 D4+F4 C4+E4 D4+F4 F4+A4 G4+Bb4 E4+G4',
      },
    ],
  },
  {
    name: '变身',
    beatsPerMinute: 156,
    beats: 52,
    parts: [
      {
        voice: synth,
        loudness: 0.28,
        side: 0.25,
        step: 0.5,
        notes: `A5 - C6 A5 G5 - F5 - G5 - B5 G5 D5 - G5 - G5 - E5 G5 B5 - G5 - A5 - G5 E5 C5 - E5 -
          F5 G5 A5 - C6 - A5 - B5 - A5 G5 D6 - B5 - E6 - D6 B5 G5 - B5 - C6 - - - A5 - - -`,
      },
      {
        voice: string(0.5),
        loudness: 0.3,
        side: -0.35,
        step: 0.5,
        notes: `F4+A4 F4+A4 . F4+A4 F4+A4 . F4+A4 . G4+B4 G4+B4 . G4+B4 G4+B4 . G4+B4 .
          E4+G4 E4+G4 . E4+G4 E4+G4 . E4+G4 . A4+C5 A4+C5 . A4+C5 A4+C5 . A4+C5 .`,
      },
      {
        voice: bass,
        loudness: 0.45,
        step: 1,
        notes: 'F2 F2 C3 F2 G2 G2 D3 G2 E2 E2 B2 E2 A2 A2 E3 A2',
      },
      { voice: kick, loudness: 0.7, step: 1, notes: 'x .' },
      { voice: clap, loudness: 0.3, step: 1, notes: '. x' },
      { voice: shaker, loudness: 0.3, side: 0.4, step: 0.5, notes: 'x' },
    ],
  },
  {
    name: '白色花束',
    beatsPerMinute: 80,
    beats: 28,
    parts: [
      {
        voice: strings,
        loudness: 0.14,
        side: -0.2,
        step: 2,
        notes: 'D3+A3+F#4 A2+A3+E4 B2+F#3+D4 F#2+A3+C#4 G2+G3+B3 D3+F#3+A3 G2+G3+B3 A2+A3+C#4',
      },
      {
        voice: piano,
        loudness: 0.34,
        side: 0.25,
        step: 0.5,
        notes: `F#5 - A5 - E5 - A5 - D5 - F#5 - C#5 - F#5 - B4 - D5 - A4 - D5 - B4 - D5 G5 C#5 - E5 A5`,
      },
      {
        voice: bell,
        loudness: 0.12,
        side: -0.4,
        step: 2,
        notes: 'D6 C#6 B5 A5 G5 F#5 G5 A5',
      },
    ],
  },
  {
    name: '小火车',
    beatsPerMinute: 126,
    beats: 40,
    parts: [
      {
        voice: bell,
        loudness: 0.32,
        side: 0.2,
        step: 0.5,
        notes: `C6 . G5 . E5 G5 C6 . D6 . B5 . G5 B5 D6 . A5 . C6 . F5 A5 C6 . B5 A5 G5 . G5 . . .
          E6 . C6 . G5 C6 E6 . D6 . B5 . G5 . B5 . C6 A5 F5 . A5 C6 B5 G5 C6 . G5 . C6 . . .`,
      },
      {
        voice: pizzicato,
        loudness: 0.42,
        side: -0.3,
        step: 0.5,
        notes: `C3 E4+G4 G3 E4+G4 C3 E4+G4 G3 E4+G4 G2 D4+F4 D3 D4+F4 G2 D4+F4 D3 D4+F4
          F2 C4+A4 C3 C4+A4 F2 C4+A4 C3 C4+A4 G2 B3+F4 D3 B3+F4 C3 E4+G4 G3 E4+G4`,
      },
      { voice: shaker, loudness: 0.4, side: 0.3, step: 0.25, notes: 'x . x x' },
      { voice: clap, loudness: 0.16, step: 1, notes: '. . . x' },
    ],
  },
]
