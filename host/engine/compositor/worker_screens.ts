/** The worker's access to canvases and speakers of the page. */

import {
  type Heard,
  type OpenedScreen,
  picturesLost,
  type ScreenRequest,
  type Sound,
} from '#host/engine/compositor/screen.ts'
import type { Size } from '#proto/size.ts'

export interface Screen {
  readonly textureId: number
  readonly canvas: OffscreenCanvas
  readonly speaker: Speaker
  /** Removes the canvas from the page. */
  close(): void
}

export interface Speaker {
  send(sound: Sound): void
  onHeard: (heard: Heard) => void
}

export type OpenScreen = (size: Size) => Promise<Screen>

/** `port` connects it with the page. */
export function workerScreens(port: MessagePort): OpenScreen {
  const waiting = new Map<number, (screen: Screen) => void>()
  const canvases = new Map<number, OffscreenCanvas>()
  let lastRequest = 0
  const ask = (request: ScreenRequest) => port.postMessage(request)

  port.onmessage = ({ data }: MessageEvent<OpenedScreen | typeof picturesLost>) => {
    if (data === picturesLost) {
      // A canvas is emptied when it gets a size, even if that is its old one.
      for (const canvas of canvases.values()) Object.assign(canvas, { width: canvas.width })
      return
    }
    const { request, textureId, canvas, speaker } = data
    canvases.set(textureId, canvas)
    const opened: Screen = {
      textureId,
      canvas,
      speaker: {
        onHeard() {},
        send: (sound) =>
          speaker.postMessage(
            sound,
            sound.kind === 'piece' ? sound.channels.map(({ buffer }) => buffer) : [],
          ),
      },
      close() {
        speaker.close()
        canvases.delete(textureId)
        ask({ kind: 'close', textureId })
      },
    }
    speaker.onmessage = (event: MessageEvent<Heard>) => opened.speaker.onHeard(event.data)
    waiting.get(request)?.(opened)
    waiting.delete(request)
  }

  return ({ width, height }) =>
    new Promise((resolve) => {
      lastRequest += 1
      waiting.set(lastRequest, resolve)
      ask({ kind: 'open', request: lastRequest, width, height })
    })
}
