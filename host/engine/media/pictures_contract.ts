/** Small pictures of the phone's own photos and films, for its album. */

import { serviceContract } from '#platform/host_service.ts'

export interface PicturesService {
  /**
   * The photo, or the film's first frame, upright and as large as the box needs to be covered;
   * encoded. Fails when it is given up before it is drawn.
   */
  picture(path: string, width: number, height: number): Promise<Uint8Array>
  /** Gives up the pictures of this file that are still being drawn. */
  giveUp(path: string): Promise<void>
}

export const picturesChannel = serviceContract<PicturesService>('plumo.host/pictures')
