/** Thumbnails of the frames of clips, for the timeline and the lists of clips. */

import {
  createProjectWithFileArray,
  ThumbnailGenerator,
  type ThumbnailRequest,
} from '#packages/bq_video_render/index.ts'
import { PictureCache, type PictureSource } from '#toolkit/picture_cache.ts'

export interface FrameRequest extends Pick<ThumbnailRequest, 'time' | 'width' | 'height'> {
  readonly path: string
}

/** The requests are batched, since frames of one file cost less together. */
const frames = new PictureCache(Number.POSITIVE_INFINITY, 500)
const generators = new Map<string, Promise<ThumbnailGenerator>>()

const keyOf = ({ path, time, width, height }: FrameRequest) => `${path}&${time}&${width}&${height}`

/** The URL of the thumbnail; undefined until it has been loaded. */
export const cachedFrame = (request: FrameRequest) => frames.urlOf(keyOf(request))

/** Subscribes to a thumbnail. Returns the function that unsubscribes. */
export const loadFrame = (request: FrameRequest, onLoaded: () => void) =>
  frames.show(sourceOf(request), onLoaded)

export function releaseClipFrames(): void {
  frames.clear()
  for (const generator of generators.values()) {
    generator.then((opened) => opened.release()).catch(() => {})
  }
  generators.clear()
}

const sourceOf = ({ path, ...request }: FrameRequest): PictureSource => ({
  key: keyOf({ path, ...request }),
  async load(signal) {
    const generator = await generatorOf(path)
    signal.throwIfAborted()
    const { jobId, picture } = generator.getThumbAsync(request)
    signal.addEventListener('abort', () => generator.cancelByJobId(jobId))
    const bytes = await picture
    if (!bytes) throw new Error('the frame was given up')
    return URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
  },
})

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
