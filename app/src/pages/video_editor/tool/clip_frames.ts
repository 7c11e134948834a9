/** Small frames of the clips' files, for the timeline and the lists of clips. */

import {
  createProjectWithFileArray,
  ThumbnailGenerator,
  type ThumbnailRequest,
} from '#packages/bq_video_render/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface FrameRequest extends Pick<ThumbnailRequest, 'time' | 'width' | 'height'> {
  readonly path: string
}

interface Frame {
  /** While it is loading there is none. */
  url?: string
  readonly views: Set<() => void>
  giveUp(): void
}

/** Far more than a screen shows at once. */
const kMostFrames = 500

/** The oldest first. */
const frames = new Map<string, Frame>()
const generators = new Map<string, Promise<ThumbnailGenerator>>()

const keyOf = ({ path, time, width, height }: FrameRequest) => `${path}&${time}&${width}&${height}`

/** The address of the picture; undefined until it has been loaded. */
export const cachedFrame = (request: FrameRequest) => frames.get(keyOf(request))?.url

/** Tells when the frame is there. Returns what says that it is no longer needed. */
export function loadFrame(request: FrameRequest, onLoaded: () => void): () => void {
  const key = keyOf(request)
  const frame = frames.get(key) ?? startLoading(key, request)
  frame.views.add(onLoaded)
  return () => {
    frame.views.delete(onLoaded)
    if (frame.url || frame.views.size > 0) return
    frame.giveUp()
    forget(key, frame)
  }
}

export function releaseClipFrames(): void {
  for (const [key, frame] of frames) forget(key, frame)
  for (const generator of generators.values()) {
    generator.then((opened) => opened.release()).catch(() => {})
  }
  generators.clear()
}

function startLoading(key: string, request: FrameRequest): Frame {
  const frame: Frame = { views: new Set(), giveUp() {} }
  frames.set(key, frame)
  unawaited(load(key, frame, request), `loading a frame of ${request.path}`)
  return frame
}

async function load(key: string, frame: Frame, { path, ...request }: FrameRequest): Promise<void> {
  try {
    const generator = await generatorOf(path)
    if (frames.get(key) !== frame) return
    const { jobId, picture } = generator.getThumbAsync(request)
    frame.giveUp = () => generator.cancelByJobId(jobId)
    const bytes = await picture
    if (!bytes || frames.get(key) !== frame) return
    frame.url = URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
    for (const onLoaded of frame.views) onLoaded()
    forgetOldest()
  } finally {
    // The next view that needs it tries again.
    if (!frame.url) forget(key, frame)
  }
}

function generatorOf(path: string): Promise<ThumbnailGenerator> {
  const known = generators.get(path)
  if (known) return known
  const generator = createProjectWithFileArray([path]).then(
    (project) => new ThumbnailGenerator(project),
  )
  generators.set(path, generator)
  generator.catch(() => generators.delete(path))
  return generator
}

function forgetOldest(): void {
  for (const [key, frame] of frames) {
    if (frames.size <= kMostFrames) return
    if (frame.views.size === 0) forget(key, frame)
  }
}

function forget(key: string, frame: Frame): void {
  if (frames.get(key) === frame) frames.delete(key)
  if (frame.url) URL.revokeObjectURL(frame.url)
}
