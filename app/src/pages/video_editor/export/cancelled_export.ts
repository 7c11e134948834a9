/**
 * Waits for the end of a cancelled export, which some phones cannot stop at once. Where its reports
 * name no export, they would be taken for those of the next one.
 */

import {
  BehaviorSubject,
  filter,
  first,
  from,
  map,
  merge,
  of,
  Subscription,
  switchMap,
  timer,
} from 'rxjs'
import { VideoExportService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Milliseconds without a report after which an export has ended. Hosts report twice as often. */
const kSilence = 10_000

const isRunning = new BehaviorSubject(false)
let following = new Subscription()

/** `answer`: the host's answer to "cancelExport". An export that still reports after it runs on. */
export function followCancelled(answer: Promise<unknown>): void {
  unawaited(answer, 'cancelling an export')
  const { clipPostTaskStatus, clipPostTaskProgress } = VideoExportService
  const reports = merge(clipPostTaskStatus, clipPostTaskProgress)
  const signs = merge(
    of(true),
    reports.pipe(
      filter(({ sessionId }) => !sessionId),
      map(() => true),
    ),
    from(Promise.allSettled([answer])).pipe(map(() => false)),
  )
  following.unsubscribe()
  following = signs
    .pipe(switchMap((runs) => merge(of(runs), timer(kSilence).pipe(map(() => false)))))
    .subscribe((runs) => isRunning.next(runs))
}

/** Emits once, when the next export may begin: at once, unless a cancelled one still runs. */
export const cancelledHasEnded = () =>
  isRunning.pipe(
    first((runs) => !runs),
    map(() => following.unsubscribe()),
  )
