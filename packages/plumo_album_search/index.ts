/** Tells whether the phone's album still has an item. */

import { albumSearchChannel } from '#platform/album.ts'
import { bridgeToHost } from '#platform/bridge.ts'

export const { checkAlbumId } = bridgeToHost(albumSearchChannel)
