/** The page's half of the compositor: creates the canvases that its worker draws on. */

import { servePageSpeaker } from '#host/engine/compositor/page_speaker.ts'
import {
  type OpenedScreen,
  picturesLost,
  type ScreenRequest,
} from '#host/engine/compositor/screen.ts'
import { addTexture, removeTexture } from '#platform/textures.ts'

/** Empties all screens, as phones may do while the app is hidden. */
export let losePictures = (): void => {}

export function servePageScreens(port: MessagePort): void {
  losePictures = () => port.postMessage(picturesLost)
  port.onmessage = ({ data }: MessageEvent<ScreenRequest>) => {
    if (data.kind === 'close') {
      removeTexture(data.textureId)
      return
    }
    const element = document.createElement('canvas')
    element.width = data.width
    element.height = data.height
    const textureId = addTexture(element)
    const canvas = element.transferControlToOffscreen()
    const { port1, port2: speaker } = new MessageChannel()
    servePageSpeaker(port1)
    const opened: OpenedScreen = { request: data.request, textureId, canvas, speaker }
    port.postMessage(opened, [canvas, speaker])
  }
}
