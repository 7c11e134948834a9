import { firstValueFrom } from 'rxjs'
import { PlumoRecord } from '#packages/plumo_record/index.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** How long the phone may take to prepare a recorder, or to end a recording, in milliseconds. */
export const kRecorderTimeout = 20_000

/**
 * The recorder of the open panel, for all recordings that are made there. It is prepared ahead, so
 * that the first word is not lost.
 */
export class PanelRecorder {
  /** Resolves when it can record the next time; with undefined if it has failed. */
  private recorder = this.prepare()
  /** Why the phone could not prepare the last one. */
  private failure = MediaFailure.UNKNOWN

  /** Runs `work` as soon as the recorder can record. Rejects if the button is released before. */
  async record<Result>(
    released: Promise<undefined>,
    work: (recorder: PlumoRecord) => Promise<Result>,
  ): Promise<Result> {
    // One that has failed is replaced.
    this.recorder = this.recorder.then((last) => last ?? this.prepare())
    const recorder = await Promise.race([released, this.recorder])
    if (!recorder) {
      throw Object.assign(new Error('the recorder is not ready'), { failure: this.failure })
    }
    const recording = work(recorder)
    this.recorder = recording.then(
      () => recorder,
      () => {
        recorder.dispose()
        return undefined
      },
    )
    return recording
  }

  /** Lets go of the microphone when the running recording has ended. */
  close(): void {
    unawaited(
      this.recorder.then((last) => last?.dispose()),
      'closing a recorder',
    )
  }

  private async prepare(): Promise<PlumoRecord | undefined> {
    const recorder = new PlumoRecord()
    const isReady = firstValueFrom(recorder.initialized)
    recorder.init()
    if (await withTimeout(isReady, kRecorderTimeout).catch(() => false)) return recorder
    this.failure = recorder.initFailure
    recorder.dispose()
    return undefined
  }
}
