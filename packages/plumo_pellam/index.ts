/** Hands files of the phone to the host's upload module. */

import { BaseEventChannel, BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import { type UploadMethods, uploadChannel, uploadEvents } from '#platform/uploads.ts'

/** A place for one file, granted by the server. */
export interface ServerInfo {
  readonly endpoints?: readonly string[]
  readonly token?: string
}

export interface UploadFile extends ServerInfo {
  readonly path: string
  /** 0 photo, 1 video. */
  readonly type: number
}

export interface CompleteInfo {
  /** "Success" when the file has arrived. */
  readonly status: string
  readonly errorCode: number
  readonly message: string
}

/** Receives the events of each file under its index in the list. */
export interface FileUploadListener {
  /** From 0 to 1. */
  onProgress(key: number, progress: number): void
  /** The end of a file, good or bad. */
  onCompleteSuccess(key: number, info: CompleteInfo): void
}

/** One run of uploads. A new one replaces the listener of the one before. */
export class PlumoPellam {
  private readonly channel: BaseMethodChannel<UploadMethods>

  constructor(listener: FileUploadListener) {
    new BaseEventChannel(uploadEvents, {
      onProgress: (key, progress) => listener.onProgress(key, progress),
      onCompleteSuccess: (key, status, errorCode, message) =>
        listener.onCompleteSuccess(key, { status, errorCode, message }),
    })
    this.channel = new BaseMethodChannel(uploadChannel)
  }

  async uploadByConfig(files: readonly UploadFile[]): Promise<void> {
    await this.channel.host.uploadByConfig(
      files.map(({ path, token, endpoints, type }) => [path, token, endpoints, type]),
    )
  }

  async cancel(): Promise<void> {
    await this.channel.host.cancel()
  }
}
