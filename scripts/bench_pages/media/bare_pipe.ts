/** The baseline for transcoding: decodes and encodes a film with nothing in between. */

import { AudioSampleSink, EncodedPacketSink, Mp4OutputFormat, NullTarget, Output } from 'mediabunny'
import { encoderCount, encoderSettings, gopLength } from '#host/engine/film_writer/h264_encoder.ts'
import { newSoundTrack, type SoundCodec } from '#host/engine/film_writer/sound_track.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { soundTrack } from '#host/engine/media/film_sound.ts'
import type { Size } from '#proto/size.ts'

/** Pictures and sound side by side, as in the engine: with few cores one slows down the other. */
export async function decodeAndEncode(path: string, size: Size, codec: SoundCodec): Promise<void> {
  await Promise.all([pipePictures(path, size), pipeSound(path, codec)])
}

function pipeSound(path: string, codec: SoundCodec): Promise<void> {
  return readFilm(path, async (film) => {
    const track = await soundTrack(film)
    if (!track) throw new Error('the film is silent')
    const output = new Output({ format: new Mp4OutputFormat(), target: new NullTarget() })
    const sound = await newSoundTrack(codec, await track.getNumberOfChannels())
    output.addAudioTrack(sound)
    await output.start()
    for await (using sample of new AudioSampleSink(track).samples()) await sound.add(sample)
    await output.finalize()
  })
}

/** As many encoders take turns as in the engine. */
function pipePictures(path: string, size: Size): Promise<void> {
  return readFilm(path, async (film) => {
    const track = await videoTrack(film)
    let wake = () => {}
    const encoders = Array.from({ length: encoderCount }, () => {
      const encoder = new VideoEncoder({ output() {}, error: console.error })
      encoder.configure(encoderSettings(size))
      return encoder
    })
    let count = 0
    const decoder = new VideoDecoder({
      output(picture) {
        const encoder = encoders[Math.floor(count / gopLength) % encoderCount]
        encoder?.encode(picture, { keyFrame: count % gopLength === 0 })
        picture.close()
        count += 1
      },
      error: console.error,
    })
    decoder.configure((await track.getDecoderConfig()) as VideoDecoderConfig)
    const coders = [decoder, ...encoders]
    for (const coder of coders) coder.addEventListener('dequeue', () => wake())
    const isFull = () =>
      decoder.decodeQueueSize > 8 || encoders.some(({ encodeQueueSize }) => encodeQueueSize > 20)
    for await (const packet of new EncodedPacketSink(track).packets()) {
      decoder.decode(packet.toEncodedVideoChunk())
      while (isFull()) {
        await new Promise<void>((resolve) => {
          wake = resolve
        })
      }
    }
    await decoder.flush()
    await Promise.all(encoders.map((encoder) => encoder.flush()))
    for (const coder of coders) coder.close()
  })
}
