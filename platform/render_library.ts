/** Opens media for the editor and draws stills of a project, in the phone's media engine. */

import { create } from '@bufbuild/protobuf'
import { hostService, serviceContract } from '#platform/host_service.ts'
import { type AssetTransform, AssetTransformSchema } from '#proto/gen/engine/basics_pb.js'

/** Engine messages travel in their binary form. */
export interface RenderLibraryService {
  /**
   * Makes a clip of a photo or a film; the content decides which. A file that cannot be opened
   * fails with the number of a `MediaFailure` as its code, here and in the next four methods.
   */
  openTrackAsset(path: string): Promise<Uint8Array>
  openAudioAsset(path: string): Promise<Uint8Array>
  /** An empty path gives an empty overlay. */
  openSubAsset(path: string): Promise<Uint8Array>
  openAnimatedSubAsset(path: string): Promise<Uint8Array>
  /** One clip for each file, in their order. */
  createProjectWithFileArray(paths: readonly string[]): Promise<Uint8Array>
  /** Seconds; 0 for what is no film. */
  getVideoTrackDuration(path: string): Promise<number>

  /** Creates a generator of thumbnails. Returns its id for the calls below. */
  newGenerator(): Promise<number>
  setProject(generator: number, project: Uint8Array): Promise<void>
  /**
   * An encoded picture of the project at that second of engine time, cropped to exactly this size;
   * past the end the last one. Null when the job or the generator was cancelled meanwhile.
   */
  getThumbnail(
    generator: number,
    jobId: number,
    seconds: number,
    width: number,
    height: number,
  ): Promise<Uint8Array | null>
  removeJob(generator: number, jobId: number): Promise<void>
  releaseGenerator(generator: number): Promise<void>
}

export const renderLibraryChannel = serviceContract<RenderLibraryService>('plumo.host/render')
export const renderLibrary = hostService(renderLibraryChannel)

/** In the middle, upright and at its natural size. An opacity of 0 is full. */
export function createIdentityTransform(): AssetTransform {
  return create(AssetTransformSchema, {
    anchorX: 50,
    anchorY: 50,
    positionX: 50,
    positionY: 50,
    scaleX: 100,
    scaleY: 100,
    rotate: 0,
    opacity: 0,
  })
}

/** Seconds, with both bounds included and an epsilon for rounding errors. */
export function isPtsInsideTimeRange(start: number, duration: number, time: number): boolean {
  const rounding = 1e-9
  return time >= start - rounding && time <= start + duration + rounding
}
