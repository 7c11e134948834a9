/** The typefaces for the figures in the charts of an ad. */

import type { TypeFace } from '#packages/plumo_my_chart/index.ts'

export const LIGHT: TypeFace = { fontFamily: 'Din1451', fontWeight: 300 }
export const REGULAR: TypeFace = { fontFamily: 'Din1451', fontWeight: 400 }
