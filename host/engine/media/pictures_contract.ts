/** Small pictures of the phone's own photos and films, for its album. */

export interface PicturesService {
  /**
   * The photo, or the film's first frame, upright and as large as the box needs to be covered;
   * encoded.
   */
  picture(path: string, width: number, height: number): Promise<Uint8Array>
}

export const picturesChannel = 'plumo.host/pictures'
