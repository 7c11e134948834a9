/** Draws stills of one engine project in the phone's render library. */

import { toBinary } from '@bufbuild/protobuf'
import { trackAssetSize } from '#packages/bq_video_render/displayed_size.ts'
import { renderLibrary } from '#platform/render_library.ts'
import { type VideoEditorProject, VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import type { Size } from '#proto/size.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface ThumbnailRequest extends Size {
  /** The moment of the project, in seconds. */
  readonly time: number
  /** Makes one side shorter, so that the picture has the shape of the project's first clip. */
  readonly keepsShape?: boolean
}

export interface ThumbnailJob {
  readonly jobId: number
  /** Null when the job was given up. Rejects when there can be no picture. */
  readonly picture: Promise<Uint8Array | null>
}

let lastJobId = 0

/** Draws thumbnails until `release`, which its creator must call. */
export class ThumbnailGenerator {
  private readonly handle = renderLibrary.newGenerator()
  private readonly opened: Promise<number>
  private readonly clipSize: Size
  /** The functions that cancel the pending pictures, the oldest first. */
  private readonly jobs = new Map<number, () => void>()

  /** `limit`: the number of pending pictures; one more cancels the oldest. */
  constructor(
    project: VideoEditorProject,
    private readonly limit = Number.POSITIVE_INFINITY,
  ) {
    const [firstClip] = project.trackAssets
    this.clipSize = firstClip ? trackAssetSize(firstClip) : { width: 0, height: 0 }
    this.opened = this.open(toBinary(VideoEditorProjectSchema, project))
    // Reported by each picture that is requested.
    this.opened.catch(() => {})
  }

  getThumbAsync(request: ThumbnailRequest): ThumbnailJob {
    const [oldest] = this.jobs.keys()
    if (oldest !== undefined && this.jobs.size >= this.limit) this.cancelByJobId(oldest)
    lastJobId += 1
    const jobId = lastJobId
    const givenUp = new Promise<null>((resolve) => this.jobs.set(jobId, () => resolve(null)))
    const picture = Promise.race([this.draw(jobId, request), givenUp])
    return { jobId, picture: picture.finally(() => this.jobs.delete(jobId)) }
  }

  cancelByJobId(jobId: number): void {
    const giveUp = this.jobs.get(jobId)
    if (!giveUp) return
    this.jobs.delete(jobId)
    giveUp()
    const removed = this.opened.then((handle) => renderLibrary.removeJob(handle, jobId))
    unawaited(removed, 'giving up a thumbnail')
  }

  /** Cancels all pending pictures. */
  release(): void {
    for (const giveUp of this.jobs.values()) giveUp()
    this.jobs.clear()
    unawaited(this.handle.then(renderLibrary.releaseGenerator), 'releasing a thumbnail generator')
  }

  private async open(project: Uint8Array): Promise<number> {
    const handle = await this.handle
    await renderLibrary.setProject(handle, project)
    return handle
  }

  private async draw(jobId: number, request: ThumbnailRequest): Promise<Uint8Array | null> {
    const handle = await this.opened
    if (!this.jobs.has(jobId)) return null
    const { width, height } = request.keepsShape ? shapedLike(this.clipSize, request) : request
    return renderLibrary.getThumbnail(handle, jobId, request.time, width, height)
  }
}

/** The largest size of that shape within the one that was asked for, in whole pixels. */
function shapedLike(clip: Size, { width, height }: Size): Size {
  if (clip.width <= 0 || clip.height <= 0) return { width, height }
  return clip.width / clip.height > width / height
    ? { width, height: Math.max(1, Math.trunc((width * clip.height) / clip.width)) }
    : { width: Math.max(1, Math.trunc((height * clip.width) / clip.height)), height }
}
