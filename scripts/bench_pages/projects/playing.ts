/** Plays two clips with a transition and a song, and counts the dropped frames. */

import { framesDuring } from '../media/frames.ts'
import { clipOf, editor, playToEnd, previewSize, upright } from './editor.ts'

const frameRate = 30

export async function playing(film: string) {
  const mixed = { transitionParam: { type: 3, duration: 0.7 } }
  const trackAssets = [{ ...clipOf(1, film, 0, 4), ...mixed }, clipOf(2, film, 5, 4)]
  const song = { assetPath: film, clippedRange: { start: 0, duration: 7 }, volume: 0.5 }
  const audioAssets = [{ ...song, displayRange: { start: 0, duration: 7 } }]
  const { texture } = await editor.createPreview(previewSize)
  await editor.updateVideoProject(upright({ trackAssets, audioAssets }))
  await playToEnd() // the first time, shaders are compiled

  // Two idle seconds give the frame time that the busy one is divided by, so a slow screen alone
  // does not raise `frame`.
  const atRest = await framesDuring(() => new Promise((resolve) => setTimeout(resolve, 2000)))
  let times: number[] = []
  const busy = await framesDuring(async () => {
    times = await playToEnd()
  })
  await editor.release({ texture })
  const length = times.at(-1) ?? 0
  // The small addition keeps a time just below a frame's start in its frame: 0.03333 s gives
  // 0.9999, which must count as 1.
  const onTime = new Set(times.map((time) => Math.floor(time * frameRate + 0.001)))
  const wanted = Math.floor(length * frameRate)
  // With a last time of 7 s, 210 frames are wanted; 189 different ones give a share of 0.1. Frame
  // 0 can make it 211, hence the lower bound of 0.
  return { share: Math.max(0, 1 - onTime.size / wanted), frame: busy.mean / atRest.mean }
}
