/** Brings films to a slot as the app asks for it. */

import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import {
  StateCode,
  TransCodeCallBackChannel,
  TransCodeChannel,
  type TransCodeStateRequest,
} from '#proto/gen/transcode_pb.js'

export const slot = { width: 720, height: 1280 }
const transcoder = createRpcClient(TransCodeChannel)
/**
 * The service is registered once and hands its reports to whichever function is here. A second
 * `transcode` replaces that of the first, so they must not overlap.
 */
let take = (_report: TransCodeStateRequest) => {}
addService(TransCodeCallBackChannel, { transCodeStateChanged: (report) => take(report) })

export async function transcode(path: string, targetPath: string): Promise<void> {
  // Set up before the start, so that an early report isn't lost. Reports of other states leave the
  // promise waiting.
  const finished = new Promise<void>((resolve, reject) => {
    take = ({ state, transCodeError }) => {
      if (state === StateCode.FINISH) resolve()
      if (state === StateCode.ERROR) reject(new Error(transCodeError?.errorMessage))
    }
  })
  const item = { path, type: 1, reqWidth: slot.width, reqHeight: slot.height, targetPath }
  await transcoder.startTransCode({ transCodeCropInfo: [item] })
  await finished
}
