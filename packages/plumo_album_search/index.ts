/** Looks into the album of an iPhone. */

import { MethodChannel } from '#platform/method_channel.ts'

const channel = new MethodChannel('plumo_album_search')

export const checkAlbumId = (pathOrId: string) =>
  channel.invokeMethod<boolean>('checkAlbumId', pathOrId)
