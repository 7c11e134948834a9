/** Records the user's voice through the host. */

import { Subject } from 'rxjs'
import { bridgeToHost, serveHostCalls } from '#platform/bridge.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type RecordResponse =
  | { readonly msg: 'onStart' }
  /** The file of the recording and its length in seconds. */
  | { readonly msg: 'onStop'; readonly path: string; readonly audioTimeLength: number }
  /** There is no recording, whether it did not start or did not end well. */
  | { readonly msg: 'onError' }

const host = bridgeToHost(recorderChannel)
const recorders = new Map<string, PlumoRecord>()
const success = 'success'

serveHostCalls(recorderChannel, {
  onInit({ id, result }) {
    recorders.get(id)?.initialized.next(result === success)
  },
  onStart({ id, result }) {
    recorders.get(id)?.response.next({ msg: result === success ? 'onStart' : 'onError' })
  },
  onStop({ id, result, voicePath: path, audioTimeLength }) {
    recorders
      .get(id)
      ?.response.next(
        result === success && path
          ? { msg: 'onStop', path, audioTimeLength: Number(audioTimeLength) }
          : { msg: 'onError' },
      )
  },
  onAmplitude({ id, result, amplitude }) {
    if (result === success) recorders.get(id)?.amplitude.next(Number(amplitude))
  },
})

/** One recorder of the host. The microphone is released when it is disposed of. */
export class PlumoRecord {
  /** Whether the host is ready to record. */
  readonly initialized = new Subject<boolean>()
  readonly response = new Subject<RecordResponse>()
  readonly amplitude = new Subject<number>()
  private readonly id = crypto.randomUUID()

  constructor() {
    recorders.set(this.id, this)
  }

  // The outcome comes as a report; a call that fails stands for the report that will not come.

  init(): void {
    host.init({ init: 'init', id: this.id }).catch(() => this.initialized.next(false))
  }

  start(): void {
    host.start({ start: 'start', id: this.id }).catch(this.fail)
  }

  stop(): void {
    host.stop({ stop: 'stop', id: this.id }).catch(this.fail)
  }

  dispose(): void {
    recorders.delete(this.id)
    for (const stream of [this.initialized, this.response, this.amplitude]) stream.complete()
    this.stop()
    unawaited(host.stopPlay({ id: this.id }), 'ending a recorder')
  }

  private readonly fail = () => this.response.next({ msg: 'onError' })
}
