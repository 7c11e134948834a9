/** Opens media in the phone's render library, as the messages of the editing engine. */

import { create, type DescMessage, fromBinary, type MessageShape } from '@bufbuild/protobuf'
import { mediaFailureOf } from '#platform/media_failure.ts'
import { type RenderLibraryService, renderLibrary } from '#platform/render_library.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { AudioAssetSchema } from '#proto/gen/engine/audio_pb.js'
import { TrackAssetSchema } from '#proto/gen/engine/clip_pb.js'
import { AnimatedSubAssetSchema, SubAssetSchema } from '#proto/gen/engine/overlays_pb.js'
import { type VideoEditorProject, VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import type { MediaFailure } from '#proto/gen/media_failure_pb.js'

/** A media file that is not there, or that the library cannot read. */
export class UnreadableMediaError extends Error {
  override readonly name = 'UnreadableMediaError'

  constructor(
    message: string,
    readonly failure: MediaFailure,
    cause: unknown,
  ) {
    super(message, { cause })
  }
}

/** A film or a photo, told by its content. */
export const openTrackAsset = opener('openTrackAsset', TrackAssetSchema)
export const openAudioAsset = opener('openAudioAsset', AudioAssetSchema)
export const openSubAsset = opener('openSubAsset', SubAssetSchema)
export const openAnimatedSubAsset = opener('openAnimatedSubAsset', AnimatedSubAssetSchema)

/** One clip for each file, in their order. */
export async function createProjectWithFileArray(
  paths: readonly string[],
): Promise<VideoEditorProject> {
  if (paths.length === 0) return create(VideoEditorProjectSchema)
  return opened(
    'open project',
    VideoEditorProjectSchema,
    renderLibrary.createProjectWithFileArray(paths),
  )
}

/** Seconds; 0 for what is no film. */
export const getVideoTrackDuration = (path: string) => renderLibrary.getVideoTrackDuration(path)

function opener<Schema extends DescMessage>(
  method: keyof RenderLibraryService & `open${string}`,
  schema: Schema,
) {
  return (path: string) => opened(method, schema, renderLibrary[method](path))
}

async function opened<Schema extends DescMessage>(
  operation: string,
  schema: Schema,
  reply: Promise<Uint8Array>,
): Promise<MessageShape<Schema>> {
  try {
    return fromBinary(schema, await reply)
  } catch (error) {
    if (!(error instanceof PlatformException)) throw error
    const message = `${operation} failed,errorCode:${error.code}`
    throw new UnreadableMediaError(message, mediaFailureOf(error.code), error)
  }
}
