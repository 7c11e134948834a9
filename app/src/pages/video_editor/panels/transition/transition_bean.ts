/** The catalogue of transitions, in the order in which they are offered. */

import { VideoTransitionType as Type } from '#proto/gen/engine/clip_pb.js'

/**
 * One transition as the panel shows it, flattened from a row of the catalogue with its category
 * added.
 */
export interface TransitionResourceBean {
  readonly type: Type
  readonly name: string
  readonly categoryName: string
  /** The key in the names of the pictures. */
  readonly localizeKey: string
}

/**
 * The name and size of one category. The counts follow from the catalogue, so they need no upkeep
 * when a transition is added.
 */
interface TransitionCategory {
  readonly categoryName: string
  readonly count: number
}

/**
 * Each row holds the type, the key for the pictures and the label, in that order; the last two are
 * both strings, so the compiler does not notice if they are swapped. `Object.entries` keeps the
 * order written here as long as no category name looks like a whole number. A type should appear
 * once, because lookups by type take the first match.
 */
const catalogue: Readonly<Record<string, readonly (readonly [Type, string, string])[]>> = {
  无转场: [[Type.NONE, 'transfer_none', '无']],
  经典: [
    [Type.FADE_BLACK, 'transfer_diehei', '叠黑'],
    [Type.FADE_WHITE, 'transfer_shanbai', '闪白'],
    [Type.MIX, 'transfer_diehua', '叠化'],
    [Type.BLUR, 'transfer_mohu', '模糊'],
    [Type.SLIDE_LEFT, 'transfer_slide_to_left', '左划变'],
    [Type.SLIDE_RIGHT, 'transfer_slide_to_right', '右划变'],
    [Type.VIBRATE, 'transfer_vibrate', '震荡'],
    [Type.ROTATE, 'transfer_dizziness', '眩晕'],
    [Type.MOSAIC, 'transfer_mosaic', '马赛克'],
    [Type.FAST_ZOOM_IN, 'transfer_fast_zoom_in', '放大'],
    [Type.CIRCLE, 'transfer_circle', '扩散'],
    [Type.FAST_DIAGONAL_SLIDE, 'transfer_diagonal_slide', '边角快切'],
    [Type.FAST_ROTATE, 'transfer_rotate', '旋转'],
  ],
  专业: [
    [Type.A1, 'transition_ta1', '关闭1'],
    [Type.A2, 'transition_ta2', '关闭2'],
    [Type.C1, 'transition_tc1', '翻页1'],
    [Type.C2, 'transition_tc2', '翻页2'],
    [Type.D1, 'transition_td1', '打开1'],
    [Type.D2, 'transition_td2', '打开2'],
    [Type.E1, 'transition_te1', '左滑'],
    [Type.E2, 'transition_te2', '上滑'],
    [Type.B1, 'transition_tb1', '旋场1'],
    [Type.B2, 'transition_tb2', '旋场2'],
    [Type.F1, 'transition_tf1', '旋场3'],
    [Type.F2, 'transition_tf2', '旋场4'],
    [Type.G1, 'transition_tg1', '旋场5'],
    [Type.G2, 'transition_tg2', '旋场6'],
  ],
  电波: [
    [Type.NOISE_A1, 'transition_nt_a1', '故障1'],
    [Type.NOISE_A2, 'transition_nt_a2', '故障2'],
    [Type.NOISE_B1, 'transition_nt_b1', '故障3'],
    [Type.NOISE_B2, 'transition_nt_b2', '故障4'],
    [Type.NOISE_C1, 'transition_nt_c1', '故障5'],
    [Type.NOISE_C2, 'transition_nt_c2', '故障6'],
    [Type.NOISE_D1, 'transition_nt_d1', '故障7'],
    [Type.NOISE_D2, 'transition_nt_d2', '故障8'],
  ],
}

/**
 * Gives 1, 13, 14 and 8 for the four categories.
 */
export const transitionCategories: readonly TransitionCategory[] = Object.entries(catalogue).map(
  ([categoryName, transitions]) => ({ categoryName, count: transitions.length }),
)

/**
 * The first element is the entry for no transition, and the panel relies on that: it selects this
 * element when it does not know a type.
 */
export const transitionBeans: readonly TransitionResourceBean[] = Object.entries(catalogue).flatMap(
  ([categoryName, transitions]) =>
    transitions.map(([type, localizeKey, name]) => ({ type, name, categoryName, localizeKey })),
)

/** The icon of a transition, for its panel or, smaller, for the timeline. */
export function transImageWithType(selected: boolean, timeline: boolean, type: Type): string {
  // Types outside the catalogue have no picture and get an empty path.
  const resource = transitionBeans.find((transition) => transition.type === type)?.localizeKey
  if (!resource) return ''
  const [folder, place] = timeline ? ['transition_timeline_icon', '_tl'] : ['transition_icon', '']
  const state = selected ? '_highlight' : ''
  return `assets/images/transition/${folder}/${resource}${place}${state}@3x.png`
}
