/** Shows the phone's screen to debug tools, also while the browser does not show the page. */

import type { ScreenFilm } from '#host/page/screen_preview/screen_film.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { type ScreenPreviewReply, screenPreviewChannel } from '#platform/screen_preview.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { steadyInterval } from '#toolkit/steady_interval.ts'

/** The frame interval in milliseconds. */
const pace = 200

const succeeded = (data: unknown): ScreenPreviewReply => ({ code: 0, msg: '', data })

/**
 * Answers calls over `link` and draws `screen` at a steady pace while it is previewed or recorded.
 * Calls wait for each other in `calls`, but ticks do not join that queue, so the state below can
 * change while a frame is being drawn.
 */
export function serveScreenPreview(link: HostLink, screen: HTMLElement): void {
  const app = reportsToApp(screenPreviewChannel, link)
  const calls = new SerialQueue()
  let isPreviewing = false
  let isDrawing = false
  // The newest JPEG, which stays available after the preview has stopped; null before the first.
  let last: Uint8Array | null = null
  let film: { readonly path: string; readonly writer: ScreenFilm } | null = null
  let stopTicking: (() => void) | null = null

  // Loaded for testers alone.
  const drawing = () => import('#host/page/screen_preview/draw_screen.ts')

  async function showScreen(): Promise<void> {
    const { drawScreen, encodeCanvas } = await drawing()
    const picture = await drawScreen(screen, 1)
    await film?.writer.show(picture)
    // Checked after the drawing, since the preview may have stopped meanwhile, or only a film may
    // want the picture.
    if (!isPreviewing) return
    last = await encodeCanvas(picture, 'image/jpeg')
    await app.onPreviewData({ data: last })
  }

  /** A frame that takes longer than the interval drops the next ones. */
  function tick(): void {
    // With a frame that takes 500 ms, the ticks at 200 and 400 are dropped, and the one at 600
    // draws again.
    if (isDrawing) return
    isDrawing = true
    // A failed frame resets `isDrawing` too; otherwise a single failure would end all later
    // frames.
    showScreen()
      .catch((error) => console.warn('The screen cannot be shown', error))
      .finally(() => {
        isDrawing = false
      })
  }

  // To be called after each change of `isPreviewing` or `film`. Both share one interval, so ending
  // the preview leaves it running for a film, and `??=` keeps a second start from adding another.
  function adjustTicking(): void {
    if (!isPreviewing && !film) {
      stopTicking?.()
      stopTicking = null
    } else stopTicking ??= steadyInterval(tick, pace)
  }

  /** Each call after the one before it, with its failure as an answer. */
  const answer =
    <Values extends unknown[]>(call: (...values: Values) => Promise<unknown>) =>
    (...values: Values): Promise<ScreenPreviewReply> =>
      calls.run(async () => {
        try {
          // Awaited inside the `try`, or a rejection would get past the `catch`.
          return succeeded(await call(...values))
        } catch (error) {
          return {
            code: 1,
            msg: error instanceof Error ? error.message : String(error),
            data: null,
          }
        }
      })

  serveBridge(screenPreviewChannel, link, {
    state: answer(async () => ({ previewing: isPreviewing, recording: film !== null })),
    startPreview: answer(async () => {
      isPreviewing = true
      adjustTicking()
      return null
    }),
    stopPreview: answer(async () => {
      isPreviewing = false
      adjustTicking()
      return null
    }),
    // Not queued, so it answers even while a capture holds up the other calls, and with the bare
    // bytes or null instead of a reply with a code.
    lastPreviewJpg: () => last,
    takeCapture: answer(async ({ fileAbsolutePath }) => {
      const { drawScreen, encodeCanvas } = await drawing()
      // In the device's own pixels: at a ratio of 3, a screen 400 wide gives a picture of 1200.
      // Preview and film use a density of 1.
      const picture = await drawScreen(screen, devicePixelRatio)
      const { files } = await import('#platform/files.ts')
      await files.write(fileAbsolutePath, await encodeCanvas(picture, 'image/png'))
      return fileAbsolutePath
    }),
    startRecordToFile: answer(async ({ fileAbsolutePath }) => {
      // Several steps are awaited between this check and the assignment of `film`. The queue keeps
      // a second start from slipping in between.
      if (film) throw new Error(`"${film.path}" is being recorded`)
      const { drawScreen } = await drawing()
      const { startScreenFilm } = await import('#host/page/screen_preview/screen_film.ts')
      const first = await drawScreen(screen, 1)
      const writer = await startScreenFilm(fileAbsolutePath, first)
      // Set only when the writer is ready, so a start that fails leaves the way free for the next.
      film = { path: fileAbsolutePath, writer }
      adjustTicking()
      return fileAbsolutePath
    }),
    stopRecordToFile: answer(async () => {
      const finished = film
      if (!finished) throw new Error('nothing is being recorded')
      // Cleared before the file is finished, so that frames still being drawn pass the film by,
      // and a new recording can start even if finishing fails.
      film = null
      adjustTicking()
      try {
        await finished.writer.finish()
      } catch (error) {
        // Drops the incomplete file first; the rethrown error then becomes the answer with code 1.
        await finished.writer.discard()
        throw error
      }
      return finished.path
    }),
  })
}
