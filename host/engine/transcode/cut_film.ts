/** Makes the film of a slot from a stretch of another film, with its sound. */

import {
  AudioSampleSink,
  type InputAudioTrack,
  type InputVideoTrack,
  VideoSampleSink,
} from 'mediabunny'
import { pictureTrack, readFilm } from '#host/engine/media/film_file.ts'
import { readAhead } from '#host/engine/media/read_ahead.ts'
import { clipPasses, type Pass } from '#host/engine/transcode/clip_passes.ts'
import { pictureFitter } from '#host/engine/transcode/fitted_pictures.ts'
import { writeFilm } from '#host/engine/transcode/new_film.ts'
import { evenSize, lyingCrop, lyingSize, slotSize } from '#host/engine/transcode/slot_crop.ts'
import type { MakeSlotFile } from '#host/engine/transcode/slot_file.ts'

export const cutFilm: MakeSlotFile = (item, { signal, progress }) =>
  readFilm(item.path, async (film) => {
    const pictures = await pictureTrack(film)
    const sound = await film.getPrimaryAudioTrack()
    const [width, height, end] = await Promise.all([
      pictures.getDisplayWidth(),
      pictures.getDisplayHeight(),
      pictures.computeDuration(),
    ])
    const size = evenSize(slotSize(item, { width, height }))
    const { length, passes } = clipPasses(end, item.timeStamp, item.reqDuration)
    // Phones keep most films lying, with a note to turn them. So does the new film: to turn every
    // picture would take longer than all the rest.
    const turn = (await pictures.getFlip()) ? 0 : await pictures.getRotation()
    const slot = lyingSize(size, turn)
    const fitted = pictureFitter(slot, lyingCrop(item, turn))

    await writeFilm(item.targetPath, signal, {
      ...slot,
      turn,
      length,
      async addPictures(encoder) {
        for await (const picture of picturesOf(pictures, passes)) {
          signal.throwIfAborted()
          if (turn) picture.setRotation(0)
          await encoder.add(fitted(picture))
          progress(picture.timestamp / length)
        }
      },
      sound: sound && {
        codec: 'opus',
        channels: await sound.getNumberOfChannels(),
        async add(track) {
          for await (const piece of soundOf(sound, passes, length)) {
            signal.throwIfAborted()
            await track.add(piece)
          }
        },
      },
    })
    return { ...size, length }
  })

/** So many pictures a second are enough for every screen that shows the film. */
const mostPictures = 30
/** How much earlier than its turn a picture may come: cameras do not keep time exactly. */
const early = 1 / 90
/** Pictures that the decoder has ready: it must not wait while others are handed to the encoders. */
const mostAhead = 8
/** The encoder fills up the last packet of sound, which must not outlast the pictures. */
const soundPacket = 0.022

/** The pictures that are kept, each at its own time in the new film, and open until the next. */
async function* picturesOf(track: InputVideoTrack, passes: readonly Pass[]) {
  const sink = new VideoSampleSink(track)
  let turn = Number.NEGATIVE_INFINITY
  for (const { from, to, at } of passes) {
    let end = Number.NEGATIVE_INFINITY
    const pictures = readAhead(sink.samples(from, to), mostAhead, (picture) => picture.close())
    for await (const picture of pictures) {
      try {
        const isFirst = end === Number.NEGATIVE_INFINITY
        end = picture.timestamp + picture.duration
        const time = at + picture.timestamp - from
        if (time < turn - early) continue
        turn = Math.max(turn, time) + 1 / mostPictures
        picture.setTimestamp(isFirst ? at : time)
        yield picture
      } finally {
        picture.close()
      }
    }
    if (end < to - 0.1) throw new Error('the film breaks off')
  }
}

/** The sound of exactly these stretches, open until the next piece. */
async function* soundOf(track: InputAudioTrack, passes: readonly Pass[], length: number) {
  const sink = new AudioSampleSink(track)
  for (const { from, at, ...pass } of passes) {
    const to = Math.max(from, Math.min(pass.to, from + length - soundPacket - at))
    for await (const sound of sink.samples(from, to)) {
      const frame = (time: number) =>
        Math.min(
          Math.max(0, Math.round((time - sound.timestamp) * sound.sampleRate)),
          sound.numberOfFrames,
        )
      const piece = sound.trim(frame(from), frame(to))
      piece.setTimestamp(at + piece.timestamp - from)
      try {
        if (piece.numberOfFrames > 0) yield piece
      } finally {
        piece.close()
        sound.close()
      }
    }
  }
}
