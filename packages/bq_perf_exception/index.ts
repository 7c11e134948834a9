/** Reports every uncaught error. */

import { quickAddExceptionEvent } from '#packages/halcyon/index.ts'

/** For the whole life of the app; `log` gets a line for each error. */
export function reportUncaughtErrors(log: (line: string) => void): void {
  addEventListener('error', ({ error, message }) => {
    // "ResizeObserver loop": the browser defers notifications to the next frame. Nothing has
    // failed.
    if (!message.startsWith('ResizeObserver loop')) report(error ?? message, log)
  })
  addEventListener('unhandledrejection', ({ reason }) => report(reason, log))
}

function report(error: unknown, log: (line: string) => void): void {
  try {
    const message = String(error)
    const stack = (error instanceof Error && error.stack) || 'null'
    log(`handleError: ${message}`)
    quickAddExceptionEvent(
      JSON.stringify({
        scene: '',
        crash_message: inOneLine(message),
        crash_detail: inOneLine(stack),
      }),
    )
  } catch (failure) {
    // Caught here, or it would be reported in its turn, again and again.
    console.error('An error could not be reported:', failure)
  }
}

/** Numbers such as "#1 " are left out, since "#" separates the lines. */
const inOneLine = (text: string) => text.replace(/#\d+ */g, '').replace(/[\n\t]/g, '#')
