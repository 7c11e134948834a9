/** Brings a film to a slot as the app asks for it, and does the same with bare decoders and encoders. */

import { EncodedPacketSink } from 'mediabunny'
import { pictureTrack, readFilm } from '#host/engine/media/film_file.ts'
import { encoderCount, encoderSettings, stretch } from '#host/engine/transcode/picture_encoder.ts'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import {
  StateCode,
  TransCodeCallBackChannel,
  TransCodeChannel,
  type TransCodeStateRequest,
} from '#proto/gen/transcode_pb.js'

const slot = { width: 720, height: 1280 }
const transcoder = createRpcClient(TransCodeChannel)
let take = (_report: TransCodeStateRequest) => {}
addService(TransCodeCallBackChannel, { transCodeStateChanged: (report) => take(report) })

export async function transcode(path: string, targetPath: string): Promise<void> {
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

/**
 * The pictures of a film, decoded and encoded for the slot without all else: as many encoders take
 * turns as in the engine.
 */
export function recode(path: string): Promise<void> {
  return readFilm(path, async (film) => {
    const track = await pictureTrack(film)
    const isLying = (await track.getCodedWidth()) > (await track.getCodedHeight())
    const settings = encoderSettings(
      isLying ? { width: slot.height, height: slot.width } : { ...slot },
    )
    const encoders = Array.from({ length: encoderCount }, () => {
      const encoder = new VideoEncoder({ output() {}, error: console.error })
      encoder.configure(settings)
      return encoder
    })
    let count = 0
    const decoder = new VideoDecoder({
      output(picture) {
        const encoder = encoders[Math.floor(count / stretch) % encoderCount]
        encoder?.encode(picture, { keyFrame: count % stretch === 0 })
        picture.close()
        count += 1
      },
      error: console.error,
    })
    decoder.configure((await track.getDecoderConfig()) as VideoDecoderConfig)
    const isFull = () =>
      decoder.decodeQueueSize > 8 || encoders.some(({ encodeQueueSize }) => encodeQueueSize > 20)
    for await (const packet of new EncodedPacketSink(track).packets()) {
      decoder.decode(packet.toEncodedVideoChunk())
      while (isFull()) await new Promise((resolve) => setTimeout(resolve, 1))
    }
    await decoder.flush()
    await Promise.all(encoders.map((encoder) => encoder.flush()))
    for (const coder of [decoder, ...encoders]) coder.close()
  })
}
