/** Makes the films that are measured, as phones and other apps make them. */

import {
  AudioSample,
  AudioSampleSource,
  CanvasSource,
  EncodedPacketSink,
  EncodedVideoPacketSource,
  Mp4OutputFormat,
  Output,
  Quality,
  type Rotation,
} from 'mediabunny'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { newFile } from '#host/engine/media/new_file.ts'
import { readPhoto } from '#host/engine/media/photo_file.ts'

/** Seconds. */
const usualLength = 10
const frameRate = 30

/**
 * Width and height are those of the stored pictures. The rotation is only noted in the file: 1920
 * × 1080 with 90 is shown upright.
 */
interface Shape {
  readonly width: number
  readonly height: number
  readonly rotation: Rotation
  /** Seconds; phones put one every two. */
  readonly keyFrameInterval?: number
  readonly seconds?: number
}

/** A photo that moves past, with a tone. */
export async function takeFilm(path: string, shape: Shape): Promise<void> {
  const { width, height } = shape
  const photo = await readPhoto('/external/album/IMG_20260611_093027.jpg')
  await record(path, shape, {
    // About 640 Hz, at half of the full volume.
    soundAt: (time) => Math.sin(time * 4000) / 2,
    paint(context, time) {
      // `way` swings between 0 and 1. The photo is drawn 300 pixels larger than the picture in
      // both directions and moved by at most 300 and 200, so no edge of the canvas is left bare.
      const way = (1 + Math.sin(time / 2)) / 2
      photo.draw(context, way * -300, way * -200, width + 300, height + 300)
    },
  })
  photo.close()
}

/** Black and silent but for the tenth of a second that begins at `flash`. */
export async function takeFlashes(path: string, flash: number): Promise<void> {
  // The millisecond of tolerance keeps rounding from moving a picture across the border. With
  // `flash` at 1, the pictures at 1, 1.033 and 1.067 seconds are white and the one at 1.1 is black
  // again.
  const isOn = (time: number) => time > flash - 0.001 && time < flash + 0.099
  await record(
    path,
    { width: 720, height: 1280, rotation: 0 },
    {
      soundAt: (time) => (isOn(time) ? Math.sin(time * 4000) / 2 : 0),
      paint(context, time) {
        context.fillStyle = isOn(time) ? 'white' : 'black'
        context.fillRect(0, 0, 720, 1280)
      },
    },
  )
}

interface Content {
  soundAt(time: number): number
  paint(context: OffscreenCanvasRenderingContext2D, time: number): void
}

/**
 * Writes one video and one audio track. The tracks have to be added before the output starts, and
 * `finalize` has to complete the film before the file is finished.
 */
async function record(path: string, shape: Shape, { soundAt, paint }: Content): Promise<void> {
  const { width, height, rotation, keyFrameInterval = 2, seconds = usualLength } = shape
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const pictures = new CanvasSource(canvas, {
    codec: 'avc',
    quality: new Quality({ bitrate: 12_000_000 }),
    keyFrameInterval,
  })
  const sound = new AudioSampleSource({ codec: 'opus', quality: new Quality('high') })
  const file = newFile(path)
  const output = new Output({ format: new Mp4OutputFormat(), target: file.target })
  output.addVideoTrack(pictures, { rotation })
  output.addAudioTrack(sound)
  await output.start()
  // The whole sound is computed at once: ten seconds are 480,000 samples of one channel.
  const data = Float32Array.from({ length: seconds * 48_000 }, (_, at) => soundAt(at / 48_000))
  const tone = { format: 'f32', numberOfChannels: 1, sampleRate: 48_000, timestamp: 0 } as const
  using sample = new AudioSample({ data, ...tone })
  await sound.add(sample)
  // Ten seconds make 300 pictures. Each is painted first, because `add` takes what is on the
  // canvas at that moment; awaiting it keeps the painting from running ahead of the encoder.
  for (let index = 0; index < seconds * frameRate; index++) {
    paint(context, index / frameRate)
    await pictures.add(index / frameRate, 1 / frameRate)
  }
  await output.finalize()
  await file.finish()
}

/** The pictures of a film so many times over. */
export async function repeatFilm(from: string, to: string, times: number): Promise<void> {
  // Copies the encoded packets without decoding them, so the pictures and the distances of key
  // frames stay as they were. The sound is left out.
  await readFilm(from, async (film) => {
    const track = await videoTrack(film)
    const decoderConfig = (await track.getDecoderConfig()) as VideoDecoderConfig
    const pictures = new EncodedVideoPacketSource('avc')
    const file = newFile(to)
    const output = new Output({ format: new Mp4OutputFormat(), target: file.target })
    output.addVideoTrack(pictures, { rotation: await track.getRotation() })
    await output.start()
    for (let time = 0; time < times; time++) {
      for await (const packet of new EncodedPacketSink(track).packets()) {
        // Each round is moved by the usual length, so the source must be exactly ten seconds long
        // for the rounds to join. In the third round, a packet from second 4 lands at 24.
        const timestamp = packet.timestamp + time * usualLength
        await pictures.add(packet.clone({ timestamp }), { decoderConfig })
      }
    }
    await output.finalize()
    await file.finish()
  })
}
