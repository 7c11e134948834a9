/** The shape of the videos that the user makes of picked media. It is kept from time to time. */

import * as SpUtil from '#app/utils/sp_util.ts'

const key = 'sp_choose_scale'

/** 9:16, else 16:9. */
export const isVerticalChosen = () => SpUtil.getBool(key)

export const chooseVertical = (isVertical: boolean) => SpUtil.putBool(key, isVertical)
