/**
 * Waits for the end of an export that the app has cancelled or left. Some phones cannot stop it at once,
 * and where their reports name no export, they would be taken for those of the next one.
 */

import { first, interval, merge, startWith, tap } from 'rxjs'
import { VideoExportService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { appState } from '#packages/page_lifecycle/index.ts'

/**
 * Milliseconds without a report, while the app is seen, after which an export has ended. Phones report
 * more often.
 */
const kSilence = 6000

/** Not known before the first report. */
let areExportsNamed = false
/** The time of the last sign of an export that was left; null if none is waited for. */
let lastSign: number | null = null

const { clipPostTaskStatus, clipPostTaskProgress } = VideoExportService
merge(clipPostTaskStatus, clipPostTaskProgress).subscribe(({ sessionId }) => {
  areExportsNamed = sessionId !== ''
  restartSilence()
})
// Phones stop the work of a hidden app, and take it up again when it is seen.
appState.listen(restartSilence)

function restartSilence(): void {
  if (lastSign !== null) lastSign = performance.now()
}

const hasEnded = () =>
  lastSign === null || (appState.value === 'resumed' && performance.now() - lastSign >= kSilence)

export function noteLeftExport(): void {
  lastSign = performance.now()
}

/** Emits once, when the next export may begin: at once on phones known to name their exports. */
export const nextMayBegin = () =>
  interval(500).pipe(
    startWith(0),
    first(() => areExportsNamed || hasEnded()),
    tap(() => {
      lastSign = null
    }),
  )
