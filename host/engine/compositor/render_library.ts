/** The render library: opens media for the editor and draws stills of a project. */

import {
  create,
  type DescMessage,
  fromBinary,
  type MessageInitShape,
  toBinary,
} from '@bufbuild/protobuf'
import { type DrawProjectStill, projectStills } from '#host/engine/compositor/project_stills.ts'
import { checkFilm } from '#host/engine/media/check_film.ts'
import { MediaError, readingError } from '#host/engine/media/media_error.ts'
import { filmDuration, probeMedia } from '#host/engine/media/media_probe.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type RenderLibraryService, renderLibraryChannel } from '#platform/render_library.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { AudioAssetSchema } from '#proto/gen/engine/audio_pb.js'
import { TrackAssetSchema } from '#proto/gen/engine/clip_pb.js'
import type { ProbedFileSchema } from '#proto/gen/engine/media_file_pb.js'
import { AnimatedSubAssetSchema, SubAssetSchema } from '#proto/gen/engine/overlays_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { createIdentityTransform } from '#proto/identity_transform.ts'

/**
 * What one generator keeps between calls: `setProject` replaces `draw`, while `getThumbnail` adds
 * its job to `jobs` and takes it out again when the drawing ends, however it ends.
 */
interface Generator {
  /** Null before there is a project. */
  draw: DrawProjectStill | null
  /** The running jobs, by the ids that the app gave them. */
  readonly jobs: Map<number, AbortController>
}

/** Seconds for which a photo is shown. */
const photoDuration = 3

/**
 * Ids count up from 1 and are not reused, so a late call with a released id finds nothing instead
 * of somebody else's generator.
 */
const generators = new Map<number, Generator>()
let lastGenerator = 0

const service: RenderLibraryService = {
  openTrackAsset: async (path) => encode(TrackAssetSchema, await openClip(path)),
  // The file needs an audio stream here; a film without sound is refused, even if its picture
  // could be decoded.
  openAudioAsset: async (path) =>
    encode(AudioAssetSchema, playedWhole(await openFile(path, 'audioStreamIndex'))),
  async openSubAsset(path) {
    const assetTransform = createIdentityTransform()
    // With an empty path `openOverlay` gives no fields, so the asset then carries just the
    // transform.
    return encode(SubAssetSchema, { ...(await openOverlay(path)), assetTransform })
  },
  openAnimatedSubAsset: async (path) => encode(AnimatedSubAssetSchema, await openOverlay(path)),
  async createProjectWithFileArray(paths) {
    // The files are opened at the same time, yet the clips keep the order of `paths`. One file
    // that cannot be opened rejects the whole call.
    return encode(VideoEditorProjectSchema, { trackAssets: await Promise.all(paths.map(openClip)) })
  },
  // A film that cannot be read has the duration 0 here; the caller gets no error.
  getVideoTrackDuration: (path) => filmDuration(path).catch(() => 0),

  async newGenerator() {
    lastGenerator += 1
    generators.set(lastGenerator, { draw: null, jobs: new Map() })
    return lastGenerator
  },
  async setProject(id, project) {
    // The project is decoded before the assignment, so bytes that cannot be parsed leave the
    // former `draw` in place.
    generatorOf(id).draw = projectStills(fromBinary(VideoEditorProjectSchema, project))
  },
  async getThumbnail(id, jobId, seconds, width, height) {
    // `draw` is taken out once, so a later `setProject` does not change the project of a job that
    // is already running.
    const { draw, jobs } = generatorOf(id)
    if (!draw) throw new Error('the generator has no project')
    const job = new AbortController()
    // Registered before the first `await`, so that `removeJob` can find the job as soon as drawing
    // has begun.
    jobs.set(jobId, job)
    try {
      return await draw(seconds, { width, height }, job.signal)
    } catch (error) {
      // After an abort, whatever error ends the drawing counts as the cancellation, and the app
      // gets null. Other errors are passed on.
      if (job.signal.aborted) return null
      throw error
    } finally {
      jobs.delete(jobId)
    }
  },
  async removeJob(id, jobId) {
    // Does nothing for an unknown generator or a job that has ended. The entry itself is deleted
    // by the `finally` of `getThumbnail`.
    generators.get(id)?.jobs.get(jobId)?.abort()
  },
  async releaseGenerator(id) {
    // The jobs are aborted first, because they can no longer be reached through the map once the
    // generator is deleted. Each `getThumbnail` still holds its own reference to `jobs` for
    // cleaning up.
    for (const job of generators.get(id)?.jobs.values() ?? []) job.abort()
    generators.delete(id)
  },
}

export function serveRenderLibrary(link: HostLink): void {
  serveHostService(renderLibraryChannel, link, service)
}

interface OpenedFile {
  readonly assetId: bigint
  readonly assetPath: string
  readonly probedAssetFile: MessageInitShape<typeof ProbedFileSchema>
}

/**
 * Probes a file and makes sure that it has the stream its asset needs. Whatever fails on the way
 * leaves as a `PlatformException`, whose code is the number of the `MediaFailure` as a string.
 */
async function openFile(
  path: string,
  neededStream: 'videoStreamIndex' | 'audioStreamIndex',
): Promise<OpenedFile> {
  try {
    const probedAssetFile = await probeMedia(path)
    // An index of -1 means that the probe found no usable stream of this kind.
    if (probedAssetFile[neededStream] === -1) {
      const message = `${path} has no such stream that can be decoded`
      throw new MediaError(MediaFailure.UNSUPPORTED, message)
    }
    // Photos also come with a video stream, but the film check is not for them. Files opened for
    // their sound skip it too.
    if (neededStream === 'videoStreamIndex' && !(await isPhoto(path))) await checkFilm(path)
    return { assetId: newId(), assetPath: path, probedAssetFile }
  } catch (error) {
    const { failure, message } = readingError(error)
    throw new PlatformException(String(failure), message)
  }
}

const openClip = async (path: string) => playedWhole(await openFile(path, 'videoStreamIndex'))

/** Subtitles have no picture before they are exported. */
const openOverlay = async (path: string) => (path ? openFile(path, 'videoStreamIndex') : {})

function playedWhole(file: OpenedFile) {
  // Only a missing duration is replaced: a photo without one gets the range from 0 to 3 s, while a
  // duration of 0 would stay 0.
  const duration = file.probedAssetFile.duration ?? photoDuration
  return { ...file, clippedRange: { start: 0, duration, id: newId() }, assetSpeed: 1, volume: 1 }
}

/**
 * The shift leaves 63 random bits, so an id is at most 2^63 - 1 and fits a signed 64-bit integer.
 */
const newId = () => (crypto.getRandomValues(new BigUint64Array(1))[0] ?? 0n) >> 1n

function generatorOf(id: number): Generator {
  // For calls that cannot work without a generator. `removeJob` and `releaseGenerator` look into
  // the map themselves, since for them a missing one is no error.
  const generator = generators.get(id)
  if (!generator) throw new Error('the generator has been released')
  return generator
}

const encode = <Schema extends DescMessage>(schema: Schema, init: MessageInitShape<Schema>) =>
  toBinary(schema, create(schema, init))
