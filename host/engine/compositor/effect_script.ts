/**
 * What the package of a video effect says: a file of its own format, plain JSON under the name
 * "ScriptResource" beside the package's "config.json". A package draws nothing by itself. It names
 * effects that the painter knows, which are applied one after the other:
 *
 *     { "effects": [{ "kind": "shake", "strength": 0.6, "rate": 8 }, { "kind": "splitColours" }] }
 */

import { files } from '#platform/files.ts'

const effectKinds = [
  /** Camera shake. */
  'shake',
  /** The picture zooms in with each beat. */
  'pulse',
  /** A translucent, larger copy (a ghost) leaves the picture with each beat. */
  'soul',
  /** Chromatic aberration: red and blue are shifted apart. */
  'splitColours',
  /** Glitch: stripes slip sideways for moments. */
  'glitch',
  /** White light with each beat. */
  'flash',
  /** The right half mirrors the left. */
  'mirror',
  /** The picture several times over: two by two, from a strength of 0.5 on three by three. */
  'tiles',
  /** The picture sways as under water. */
  'waves',
  /** Pixelation. */
  'mosaic',
  /** Blur. */
  'blur',
  /** Greyscale, with grain and a vignette. */
  'oldFilm',
  /** Flakes that fall. */
  'snow',
  /** Bright dots that twinkle. */
  'sparkle',
] as const

export type EffectKind = (typeof effectKinds)[number]

export interface EffectPart {
  readonly kind: EffectKind
  /** From 0 to 1; 0.5 where the script says nothing. */
  readonly strength: number
  /** Beats a second for what comes and goes; 2 where the script says nothing. */
  readonly rate: number
}

/** Kinds that this painter does not know are left out: packages may be newer than the app. */
export function readEffectScript(text: string): EffectPart[] {
  const { effects }: { effects?: unknown } = JSON.parse(text)
  if (!Array.isArray(effects)) throw new TypeError('the script names no effects')
  return effects.flatMap(({ kind, strength, rate }) => {
    if (!effectKinds.includes(kind)) return []
    return [{ kind, strength: shareOf(strength) ?? 0.5, rate: positive(rate) ?? 2 }]
  })
}

export async function loadEffect(path: string): Promise<EffectPart[]> {
  return readEffectScript(await files.readText(path))
}

const positive = (value: unknown) => (Number(value) > 0 ? Number(value) : undefined)
const shareOf = (value: unknown) =>
  typeof value === 'number' ? Math.min(Math.max(value, 0), 1) : undefined
