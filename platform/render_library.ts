/** Opens media for the editor and draws stills of a project, in the phone's media engine. */

import { hostService } from '#platform/host_service.ts'

/** Engine messages travel in their binary form. */
export interface RenderLibraryService {
  /** Told by content: a photo and a film both give a clip. Fails for what is neither. */
  openTrackAsset(path: string): Promise<Uint8Array>
  openAudioAsset(path: string): Promise<Uint8Array>
  /** An empty path gives an empty overlay. */
  openSubAsset(path: string): Promise<Uint8Array>
  openAnimatedSubAsset(path: string): Promise<Uint8Array>
  /** One clip for each file, in their order. */
  createProjectWithFileArray(paths: readonly string[]): Promise<Uint8Array>
  /** Seconds. */
  getVideoTrackDuration(path: string): Promise<number>

  /** A drawer of stills; the number names it in the calls below. */
  newGenerator(): Promise<number>
  setProject(generator: number, project: Uint8Array): Promise<void>
  /** An encoded picture of the project at that second; null when it was removed meanwhile. */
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

export const renderLibraryChannel = 'plumo.host/render'
export const renderLibrary = hostService<RenderLibraryService>(renderLibraryChannel)
