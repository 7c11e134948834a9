/** What the media engine does for the phone's album: thumbnails, and checks of what is picked. */

import { serviceContract } from '#platform/host_service.ts'

export interface PicturesService {
  /**
   * The photo, or the film's first frame, upright, scaled to cover the box, and encoded. Fails when
   * it is cancelled before it is drawn.
   */
  picture(path: string, width: number, height: number): Promise<Uint8Array>
  /** Cancels the thumbnails of this file that are still being drawn. */
  giveUp(path: string): Promise<void>
  /** Checks in the background whether this file can be imported, so that the import need not. */
  checkAhead(path: string): Promise<void>
}

export const picturesChannel = serviceContract<PicturesService>('plumo.host/pictures')
