/** Transcodes a stretch of a video to the size and duration of its slot, with its sound. */

import type { InputAudioTrack, InputVideoTrack } from 'mediabunny'
import { frameCropper } from '#host/engine/film_writer/crop_frame.ts'
import { writeFilm } from '#host/engine/film_writer/write_film.ts'
import { inStereo } from '#host/engine/media/downmix.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { framesPastDamage } from '#host/engine/media/film_frames.ts'
import { soundTrack } from '#host/engine/media/film_sound.ts'
import { readAhead } from '#host/engine/media/read_ahead.ts'
import { evenSize, slotSize, storedCrop, storedSize } from '#host/engine/media/slot_geometry.ts'
import { soundSamples, trimSound } from '#host/engine/media/sound_samples.ts'
import { keptFrames } from '#host/engine/transcode/frame_rate.ts'
import { loopClip, type Pass } from '#host/engine/transcode/loop_clip.ts'
import type { MakeSlotFile } from '#host/engine/transcode/slot_file.ts'

export const cutFilm: MakeSlotFile = (item, { signal, progress }) =>
  readFilm(item.path, async (film) => {
    const pictures = await videoTrack(film)
    const sound = await soundTrack(film)
    const [width, height, end] = await Promise.all([
      pictures.getDisplayWidth(),
      pictures.getDisplayHeight(),
      pictures.computeDuration(),
    ])
    const size = evenSize(slotSize(item, { width, height }))
    const { length, passes } = loopClip(end, item.timeStamp, item.reqDuration)
    // Phones store most videos in landscape, with a rotation tag. The new one gets the same tag:
    // rotating every frame would take longer than all the rest.
    const rotation = (await pictures.getFlip()) ? 0 : await pictures.getRotation()
    const slot = storedSize(size, rotation)
    const crop = frameCropper(slot, storedCrop(item, rotation))

    await writeFilm(item.targetPath, signal, {
      ...slot,
      rotation,
      length,
      async addFrames(encoder) {
        for await (const picture of keptFrames(framesOf(pictures, passes, signal), length)) {
          signal.throwIfAborted()
          if (rotation) picture.setRotation(0)
          await encoder.add(crop(picture))
          progress(picture.timestamp / length)
        }
      },
      sound: sound && {
        codec: 'opus',
        channels: await sound.getNumberOfChannels(),
        async add(track) {
          for await (const piece of soundOf(sound, passes, length, signal)) {
            signal.throwIfAborted()
            await track.add(piece)
          }
        },
      },
    })
    return { ...size, length }
  })

/** Seconds. */
const shortestFrame = 0.001
/**
 * Frames that are decoded ahead: the decoder must not wait for the back pressure of the encoders.
 */
const mostAhead = 8
/** The encoder pads the last packet of sound, which must not outlast the video. Seconds. */
const soundPacket = 0.022

/** The frames of these stretches, with their timestamps in the new film. The caller closes them. */
async function* framesOf(track: InputVideoTrack, passes: readonly Pass[], signal: AbortSignal) {
  const firstPicture = await track.getFirstTimestamp()
  for (const { from, to, at } of passes) {
    let isFirst = true
    // A film may begin with sound alone: until then its first picture is shown.
    const end = Math.max(to, firstPicture + shortestFrame)
    const pictures = readAhead(framesPastDamage(track, from, end, signal), mostAhead, (picture) =>
      picture.close(),
    )
    for await (const picture of pictures) {
      picture.setTimestamp(isFirst ? at : at + picture.timestamp - from)
      isFirst = false
      yield picture
    }
  }
}

/** The sound of exactly these stretches, to the sample; each piece is open until the next. */
async function* soundOf(
  track: InputAudioTrack,
  passes: readonly Pass[],
  length: number,
  signal: AbortSignal,
) {
  for (const { from, at, ...pass } of passes) {
    const to = Math.max(from, Math.min(pass.to, from + length - soundPacket - at))
    for await (const decoded of soundSamples(track, from, to, signal)) {
      const piece = trimSound(inStereo(decoded), from, to)
      piece.setTimestamp(at + piece.timestamp - from)
      try {
        if (piece.numberOfFrames > 0) yield piece
      } finally {
        piece.close()
      }
    }
  }
}
