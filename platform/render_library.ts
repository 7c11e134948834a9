/** Opens media for the editor and draws stills of a project, in the phone's media engine. */

import { hostService, serviceContract } from '#platform/host_service.ts'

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
