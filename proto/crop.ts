/**
 * What a crop means: which part of a picture its slot shows. The crop page frames that part and the
 * engine cuts it out: with two answers, films would show another part than the user has chosen.
 * Lengths and places are pixels of the upright picture, along one of its sides.
 */

/** The length that fills the slot at a scale in percent: at 100 their pixels are of one size. */
export const croppedLength = (slot: number, scale: number): number => (100 * slot) / scale

/** The middle of that length, for a position in percent of it: at 50 the picture is centred. */
export const croppedMiddle = (picture: number, length: number, position: number): number =>
  picture / 2 - ((position - 50) / 100) * length

/** The position at which the length has this middle. */
export const cropPosition = (picture: number, length: number, middle: number): number =>
  50 + (100 * (picture / 2 - middle)) / length
