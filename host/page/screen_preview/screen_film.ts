/** Records a film of the screen, which is written while the recording goes on. */

import { CanvasSource, Mp4OutputFormat, Output, Quality } from 'mediabunny'
import { newFile } from '#host/engine/media/new_file.ts'

export interface ScreenFilm {
  /** Shows this picture from now on. */
  show(picture: HTMLCanvasElement): Promise<void>
  /** Resolves when the file is whole. */
  finish(): Promise<void>
  /** Leaves nothing behind. */
  discard(): Promise<void>
}

/** As large as its first picture; later ones are fitted in where the phone has been turned. */
export async function startScreenFilm(path: string, first: HTMLCanvasElement): Promise<ScreenFilm> {
  const file = newFile(path)
  const output = new Output({ format: new Mp4OutputFormat(), target: file.target })
  // H.264 wants even sides.
  const canvas = new OffscreenCanvas(first.width & ~1, first.height & ~1)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const source = new CanvasSource(canvas, { codec: 'avc', quality: new Quality('high') })
  output.addVideoTrack(source)
  await output.start()

  const start = performance.now()
  let shownAt = 0
  /** Adds the picture on the canvas, with the time for which it was shown. */
  const addShown = async () => {
    const from = shownAt
    // Set before the encoder is awaited: the film may end meanwhile.
    shownAt = (performance.now() - start) / 1000
    if (shownAt > from) await source.add(from, shownAt - from)
  }
  const paint = (picture: HTMLCanvasElement) => {
    const scale = Math.min(canvas.width / picture.width, canvas.height / picture.height)
    const [width, height] = [picture.width * scale, picture.height * scale]
    context.clearRect(0, 0, canvas.width, canvas.height)
    context.drawImage(
      picture,
      (canvas.width - width) / 2,
      (canvas.height - height) / 2,
      width,
      height,
    )
  }
  paint(first)
  return {
    async show(picture) {
      await addShown()
      paint(picture)
    },
    async finish() {
      await addShown()
      await output.finalize()
      await file.finish()
    },
    async discard() {
      await output.cancel().catch(() => {})
      await file.discard()
    },
  }
}
