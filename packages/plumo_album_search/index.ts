/** Looks into the album of an iPhone. */

import { albumSearchChannel } from '#platform/album.ts'
import { bridgeToHost } from '#platform/bridge.ts'

export const { checkAlbumId } = bridgeToHost(albumSearchChannel)
