/**
 * How much memory the pictures of a film take while it is decoded. A decoder holds a dozen of them, and
 * those of 4K are four times as large as usual ones: limits count in these, and not in decoders.
 */

import type { InputVideoTrack } from 'mediabunny'

const usualPixels = 1920 * 1080

/** Counted in pictures of 1080p. Smaller ones count as much: their number is limited, too. */
export async function pictureLoad(track: InputVideoTrack): Promise<number> {
  const pixels = (await track.getCodedWidth()) * (await track.getCodedHeight())
  return Math.max(1, Math.round(pixels / usualPixels))
}
