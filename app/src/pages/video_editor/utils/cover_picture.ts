import * as QLog from '#app/utils/q_log.ts'

interface Size {
  readonly width: number
  readonly height: number
}

/** How much larger a text is on the cover than the app draws it. */
const stickerScale = 3

/**
 * The frame in that size with the sticker over it, as PNG. `offset` is where the sticker's middle
 * lies, in fractions of the frame. A sticker that cannot be read is left out.
 */
export async function drawStickerToCover(
  sticker: Uint8Array,
  frame: Uint8Array,
  { width, height }: Size,
  { dx, dy }: { readonly dx: number; readonly dy: number },
): Promise<Uint8Array> {
  try {
    const canvas = new OffscreenCanvas(width, height)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('there is no canvas to draw on')
    const [background, text] = await Promise.all([frame, sticker].map(decode))
    if (!background || !text) throw new Error('there is nothing to draw')
    context.drawImage(background, 0, 0, width, height)
    const [w, h] = [text.width * stickerScale, text.height * stickerScale]
    context.drawImage(text, dx * width - w / 2, dy * height - h / 2, w, h)
    background.close()
    text.close()
    return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
  } catch (error) {
    QLog.e(`the text is not on the cover: ${error}`, 'video_editor_page')
    return frame
  }
}

const decode = (picture: Uint8Array) => createImageBitmap(new Blob([new Uint8Array(picture)]))
