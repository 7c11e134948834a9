/** The user's choice of the format for new videos, which is stored for the next time. */

import * as SpUtil from '#app/utils/sp_util.ts'

const key = 'sp_choose_scale'

/** 9:16 if true, else 16:9. */
export const isVerticalChosen = () => SpUtil.getBool(key)

export const chooseVertical = (isVertical: boolean) => SpUtil.putBool(key, isVertical)
