/** Takes a picture of the app for the browser, together with its visible elements. */

import { md5 } from '@noble/hashes/legacy.js'
import type { ScreenCapture } from '#packages/q_debug_tools/contract.ts'
import { debuggedApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { readVisibleNodes } from '#packages/q_debug_tools/src/uicheck/visible_nodes.ts'
import {
  AbsAppHandler,
  error,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { directories, files } from '#platform/files.ts'
import { screenPreviewChannel } from '#platform/screen_preview.ts'
import { phoneScreen } from '#toolkit/screen.ts'

const screen = bridgeToHost(screenPreviewChannel)
const pictureLifetime = 5 * 60 * 1000

export class UiCheckHandler extends AbsAppHandler {
  private screenshot: Uint8Array | null = null

  constructor(private readonly token: string) {
    super('/api/uicheck/')
    this.router.post('/capture', () => this.capture())
    this.router.get('/screenshot', ({ req }) => this.showScreenshot(req.raw))
    this.router.all('*', () => notFound())
  }

  private async capture(): Promise<Response> {
    const { root } = await debuggedApp
    this.screenshot = await takeScreenshot()
    if (!this.screenshot) return error('capture failed')
    const { width, height, insetTop, insetBottom } = phoneScreen.value
    return ok({
      screenWidth: width,
      screenHeight: height,
      paddingTop: insetTop,
      paddingBottom: insetBottom,
      screenshot: `screenshot?t=${Date.now()}&Token=${this.token}`,
      rootWidget: readVisibleNodes(root),
    } satisfies ScreenCapture)
  }

  private showScreenshot({ headers }: Request): Response {
    // The address of a picture never gets another content, so any cached copy is valid.
    if (headers.has('if-none-match') || headers.has('if-modified-since')) {
      return new Response(null, { status: 304 })
    }
    if (!this.screenshot) return notFound()
    const now = Date.now()
    return new Response(new Uint8Array(this.screenshot), {
      headers: {
        'Access-Control-Allow-Origin': '*',
        'content-length': String(this.screenshot.length),
        'content-type': 'image/png',
        'last-modified': new Date(now).toUTCString(),
        'content-md5': btoa(String.fromCharCode(...md5(this.screenshot))),
        etag: String(now),
        age: '0',
        expires: new Date(now + pictureLifetime).toUTCString(),
      },
    })
  }
}

async function takeScreenshot(): Promise<Uint8Array | null> {
  const fileAbsolutePath = `${directories.temporary}/uicheck-${crypto.randomUUID()}.png`
  try {
    const { code, msg } = await screen.takeCapture({ fileAbsolutePath })
    if (code !== 0) throw new Error(msg)
    return await files.read(fileAbsolutePath)
  } catch (failure) {
    debugPrint(`capture error: ${failure}`)
    return null
  } finally {
    await files.remove(fileAbsolutePath)
  }
}
