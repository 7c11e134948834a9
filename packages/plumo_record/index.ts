/** Records the user's voice through the host. */

import { Subject } from 'rxjs'
import { MethodChannel } from '#platform/method_channel.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type RecordResponse =
  | { readonly msg: 'onStart' }
  /** The file of the recording and its length in seconds. */
  | { readonly msg: 'onStop'; readonly path: string; readonly audioTimeLength: number }
  /** There is no recording, whether it did not start or did not end well. */
  | { readonly msg: 'onError' }

interface Report {
  readonly result: string
  readonly voicePath?: string
  readonly audioTimeLength?: string
  readonly amplitude?: string
}

const channel = new MethodChannel('plumo_record')
const recorders = new Map<string, PlumoRecord>()

channel.setMethodCallHandler(({ method, arguments: values }) => {
  const report = values as Report & { readonly id: string }
  const recorder = recorders.get(report.id)
  if (recorder) hear(recorder, method, report)
})

function hear(recorder: PlumoRecord, method: string, report: Report): void {
  const succeeded = report.result === 'success'
  const { voicePath: path, audioTimeLength, amplitude } = report
  switch (method) {
    case 'onInit':
      recorder.initialized.next(succeeded)
      break
    case 'onStart':
      recorder.response.next({ msg: succeeded ? 'onStart' : 'onError' })
      break
    case 'onStop':
      recorder.response.next(
        succeeded && path
          ? { msg: 'onStop', path, audioTimeLength: Number(audioTimeLength) }
          : { msg: 'onError' },
      )
      break
    case 'onAmplitude':
      if (succeeded) recorder.amplitude.next(Number(amplitude))
      break
  }
}

/** One recorder of the host. Whoever makes it disposes it, or the microphone stays on. */
export class PlumoRecord {
  /** Whether the host is ready to record. */
  readonly initialized = new Subject<boolean>()
  readonly response = new Subject<RecordResponse>()
  readonly amplitude = new Subject<number>()
  private readonly id = crypto.randomUUID()

  constructor() {
    recorders.set(this.id, this)
  }

  init(): void {
    this.command('init', 'onInit')
  }

  start(): void {
    this.command('start', 'onStart')
  }

  stop(): void {
    this.command('stop', 'onStop')
  }

  dispose(): void {
    recorders.delete(this.id)
    for (const stream of [this.initialized, this.response, this.amplitude]) stream.complete()
    this.stop()
    unawaited(channel.invokeMethod('stopPlay', { id: this.id }), 'ending a recorder')
  }

  /** The outcome comes as a report; a call that fails stands for the report that will not come. */
  private command(method: string, outcome: string): void {
    channel.invokeMethod(method, { [method]: method, id: this.id }).catch(() => {
      hear(this, outcome, { result: 'failed' })
    })
  }
}
