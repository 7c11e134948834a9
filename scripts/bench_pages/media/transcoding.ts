/** Brings a film to a slot as the app asks for it, and encodes as many pictures without all else. */

import { VideoSampleSink } from 'mediabunny'
import { pictureTrack, readFilm } from '#host/engine/media/film_file.ts'
import { encoderSettings } from '#host/engine/transcode/picture_encoder.ts'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import {
  StateCode,
  TransCodeCallBackChannel,
  TransCodeChannel,
  type TransCodeStateRequest,
} from '#proto/gen/transcode_pb.js'
import { filmLength, picturesPerSecond } from './films.ts'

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
  const item = { path, type: 1, reqWidth: 720, reqHeight: 1280, targetPath }
  await transcoder.startTransCode({ transCodeCropInfo: [item] })
  await finished
}

/** The first two seconds of a film, there and back. */
export function picturesInMemory(path: string): Promise<VideoFrame[]> {
  return readFilm(path, async (film) => {
    const pictures: VideoFrame[] = []
    for await (using sample of new VideoSampleSink(await pictureTrack(film)).samples(0, 2)) {
      pictures.push(sample.toVideoFrame())
    }
    return [...pictures, ...pictures.toReversed()]
  })
}

export async function encode(pictures: readonly VideoFrame[]): Promise<void> {
  const { codedWidth: width = 0, codedHeight: height = 0 } = pictures[0] ?? {}
  const encoder = new VideoEncoder({ output() {}, error: console.error })
  encoder.configure(encoderSettings({ width, height }))
  for (let index = 0; index < filmLength * picturesPerSecond; index++) {
    const timestamp = (index / picturesPerSecond) * 1e6
    const picture = new VideoFrame(pictures[index % pictures.length] as VideoFrame, { timestamp })
    encoder.encode(picture)
    picture.close()
  }
  await encoder.flush()
  encoder.close()
}
