/** Streams the phone's screen to the browser, and stores pictures and films of it on the phone. */

import type { ScreenState } from '#packages/q_debug_tools/contract.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  asMessage,
  asPart,
  boundary,
  joined,
  PreviewViewers,
} from '#packages/q_debug_tools/src/screen/preview_viewers.ts'
import {
  AbsAppHandler,
  error,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { hostReply } from '#packages/q_debug_tools/src/webserver/host_replies.ts'
import {
  broadcastJson,
  registerSub,
} from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'
import { bridgeToHost, serveHostCalls } from '#platform/bridge.ts'
import { directories } from '#platform/files.ts'
import { type ScreenPreviewReply, screenPreviewChannel } from '#platform/screen_preview.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const screen = bridgeToHost(screenPreviewChannel)
const recordDirectory = `${directories.documents}/screen/`

/**
 * Milliseconds for which the preview goes on without viewers, in case that another one connects.
 */
const kUntilWatched = 5_000
const module = 'screenrecorder'
const askForState = 1

export class ScreenRecorderHandler extends AbsAppHandler {
  private readonly viewers = new PreviewViewers(() => this.stopUnlessWatched())
  private closeWatcher: ReturnType<typeof setTimeout> | undefined
  private stopAnswering: (() => void) | null = null
  private isRecording = false

  constructor() {
    super('/api/screenrecorder/')
    const { router } = this
    router.get('/state', async () => answered(await readState()))
    router.get('/previewcgi/*', () => this.streamPictures())
    router.post('/takeCapture', async () => {
      const fileAbsolutePath = `${recordDirectory}screenshot-${localTime()}.png`
      return answered(await screen.takeCapture({ fileAbsolutePath }))
    })
    router.post('/startPreview', () => this.startPreview())
    router.post('/stopPreview', async () => {
      const reply = await screen.stopPreview()
      this.endSubscription()
      return answered(reply)
    })
    router.post('/startRecordToFile', async () => {
      const fileAbsolutePath = `${recordDirectory}${localTime()}.mp4`
      const reply = await screen.startRecordToFile({ fileAbsolutePath })
      if (reply.code === 0) this.isRecording = true
      return answered(reply)
    })
    router.post('/stopRecordToFile', async () => {
      this.isRecording = false
      return answered(await screen.stopRecordToFile())
    })
    router.all('*', () => notFound())
  }

  override openSocket(socket: string, path: string): boolean {
    if (!path.startsWith('/previewws/')) return false
    this.viewers.add(socket, asMessage)
    const showing = screen.lastPreviewJpg().then((last) => last && this.viewers.greet(socket, last))
    unawaited(showing, 'showing the last picture of the screen')
    return true
  }

  override dispose(): void {
    clearTimeout(this.closeWatcher)
    this.viewers.dismiss()
    // Without the server there would be no way to end the recording.
    if (this.isRecording) unawaited(screen.stopRecordToFile(), 'ending the film of the screen')
    if (!this.stopAnswering) return
    this.endSubscription()
    stopPreview()
  }

  private async startPreview(): Promise<Response> {
    serveHostCalls(screenPreviewChannel, {
      onPreviewData: ({ data }) => this.viewers.show(data),
    })
    this.stopUnlessWatched()
    this.stopAnswering ??= registerSub(module, ({ cmd }) => {
      if (cmd === askForState) unawaited(pushState(), 'telling the state of the screen preview')
    })
    const reply = await screen.startPreview()
    return reply.code === 0 ? ok(reply) : error(reply.msg)
  }

  private stopUnlessWatched(): void {
    clearTimeout(this.closeWatcher)
    this.closeWatcher = setTimeout(() => {
      if (!this.viewers.isEmpty) return
      debugPrint('Client not alive, stop preview ')
      stopPreview()
    }, kUntilWatched)
  }

  private endSubscription(): void {
    this.stopAnswering?.()
    this.stopAnswering = null
  }

  private async streamPictures(): Promise<Response> {
    const { data } = await screen.state()
    if ((data as { previewing?: boolean } | null)?.previewing !== true) {
      return notFound('Not Previewing')
    }
    const last = await screen.lastPreviewJpg()
    const stream = crypto.randomUUID()
    this.viewers.add(stream, asPart)
    return hostReply(
      { stream },
      {
        headers: {
          'access-control-allow-origin': '*',
          'cache-control': 'no-cache',
          pragma: 'no-cache',
          'content-type': `multipart/x-mixed-replace; boundary=${boundary}`,
        },
      },
      // Sent twice, since browsers show a picture only when the next one begins.
      last && joined([asPart(last), asPart(last)]),
    )
  }
}

const stopPreview = () => unawaited(screen.stopPreview(), 'stopping the screen preview')

const answered = ({ code, msg, data }: ScreenPreviewReply) => (code === 0 ? ok(data) : error(msg))

async function readState(): Promise<ScreenPreviewReply> {
  const { code, msg, data } = await screen.state()
  const state: ScreenState = { ...(data as Omit<ScreenState, 'dir'>), dir: recordDirectory }
  return { code, msg, data: state }
}

async function pushState(): Promise<void> {
  const { data } = await readState()
  broadcastJson(module, 0, data)
}

/** Formatted like "2026-01-31 17-05-09", since Windows allows no colons in the names of files. */
const localTime = () => new Date().toLocaleString('sv-SE').replaceAll(':', '-')
