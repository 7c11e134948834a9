/** Records the user's voice through the host. */

import { Subject } from 'rxjs'
import { bridgeToHost, serveHostCalls } from '#platform/bridge.ts'
import { mediaFailureOf } from '#platform/media_failure.ts'
import { type RecorderReport, recorderChannel } from '#platform/voice_recorder.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

export type RecordResponse =
  | { readonly msg: 'onStart' }
  /** The file of the recording and its length in seconds; NaN where the host does not tell it. */
  | { readonly msg: 'onStop'; readonly path: string; readonly audioTimeLength: number }
  /** There is no recording, whether it did not start or did not end well. */
  | { readonly msg: 'onError'; readonly failure: MediaFailure }

const host = bridgeToHost(recorderChannel)
const recorders = new Map<string, PlumoRecord>()
const success = 'success'

serveHostCalls(recorderChannel, {
  onInit({ id, result, failure }) {
    const recorder = recorders.get(id)
    if (recorder) recorder.initFailure = mediaFailureOf(failure)
    recorder?.initialized.next(result === success)
  },
  onStart(report) {
    const hasStarted = report.result === success
    recorders.get(report.id)?.response.next(hasStarted ? { msg: 'onStart' } : errorOf(report))
  },
  onStop(report) {
    const { id, result, voicePath: path, audioTimeLength } = report
    recorders
      .get(id)
      ?.response.next(
        result === success && path
          ? { msg: 'onStop', path, audioTimeLength: Number(audioTimeLength) }
          : errorOf(report),
      )
  },
  onAmplitude({ id, result, amplitude }) {
    if (result === success) recorders.get(id)?.amplitude.next(Number(amplitude))
  },
})

const errorOf = ({ failure }: RecorderReport) =>
  ({ msg: 'onError', failure: mediaFailureOf(failure) }) as const

/**
 * One recorder of the host, for any number of recordings, one after the other. It must be
 * initialized before the first one.
 */
export class PlumoRecord {
  /** Whether the host is ready to record. */
  readonly initialized = new Subject<boolean>()
  /** Why it is not, as far as the host has told. */
  initFailure = MediaFailure.UNKNOWN
  readonly response = new Subject<RecordResponse>()
  readonly amplitude = new Subject<number>()
  private readonly id = crypto.randomUUID()
  private state: 'idle' | 'recording' | 'stopping' = 'idle'

  constructor() {
    recorders.set(this.id, this)
    this.response.subscribe(({ msg }) => {
      if (msg !== 'onStart') this.state = 'idle'
    })
  }

  // The outcome comes as a report; a call that fails stands for the report that will not come.

  init(): void {
    host.init({ init: 'init', id: this.id }).catch(() => this.initialized.next(false))
  }

  start(): void {
    this.state = 'recording'
    host.start({ start: 'start', id: this.id }).catch(this.fail)
  }

  /** Ends the running recording, if there is one: hosts refuse to stop the same one twice. */
  stop(): void {
    if (this.state !== 'recording') return
    this.state = 'stopping'
    host.stop({ stop: 'stop', id: this.id }).catch(this.fail)
  }

  /** Also ends a running recording, whose file is lost then. */
  dispose(): void {
    this.stop()
    recorders.delete(this.id)
    for (const stream of [this.initialized, this.response, this.amplitude]) stream.complete()
    unawaited(host.stopPlay({ id: this.id }), 'ending a recorder')
  }

  /** The host may have reported the end while the call was on its way. */
  private readonly fail = () => {
    if (this.state !== 'idle') this.response.next({ msg: 'onError', failure: MediaFailure.UNKNOWN })
  }
}
