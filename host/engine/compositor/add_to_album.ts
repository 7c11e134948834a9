/** Puts films into the phone's album, which the device keeps. */

import { itemPath } from '#host/device/native/album_contract.ts'
import { hostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { appCallsChannel, rpcClient } from '#platform/rpc.ts'
import { VideoProjectChannel } from '#proto/gen/media_pb.js'

const device = new MethodChannel(appCallsChannel, hostLink)
const album = rpcClient<typeof VideoProjectChannel>(
  VideoProjectChannel,
  (method, request) => device.invokeMethod(method, request) as Promise<Uint8Array>,
)

/** Gives the film's new path, or its old one where the user keeps the album closed. */
export async function addToAlbum(path: string): Promise<string> {
  const { status, albumId } = await album.loadFileToAlbum({ path, deleteFile: true })
  return status ? itemPath(albumId) : path
}
