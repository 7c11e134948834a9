/** Seeks as a finger does, beside decoding the same pictures without all else. */

import { ALL_FORMATS, EncodedPacketSink, Input, UrlSource } from 'mediabunny'
import { videoTrack } from '#host/engine/media/film_file.ts'
import { files } from '#platform/files.ts'
import { ratio } from '../../bench/ratio.ts'
import { clipOf, editor, previewSize, seek, upright } from './editor.ts'

/** No two of them lie in the same GOP. */
const times = [1.1, 7.3, 3.5, 9.2, 5.7]

export async function costOfSeeks(film: string): Promise<number> {
  const { texture } = await editor.createPreview(previewSize)
  await editor.updateVideoProject(upright({ trackAssets: [clipOf(1, film, 0, 10)] }))
  const source = new UrlSource(new URL(files.url(film), location.href))
  using input = new Input({ source, formats: ALL_FORMATS })
  const track = await videoTrack(input)
  const config = (await track.getDecoderConfig()) as VideoDecoderConfig
  const packets = new EncodedPacketSink(track)
  let turn = 0

  async function decode() {
    // Reads the same entry as a seek made since the last `decode`, because `turn` moves on only at
    // the end of this function.
    const time = times[turn % times.length] ?? 0
    const decoder = new VideoDecoder({ output: (frame) => frame.close(), error: console.error })
    decoder.configure(config)
    const first = await packets.getKeyPacket(time)
    const last = await packets.getPacket(time)
    // A picture can be decoded only from its key frame on, so this feeds every packet from there
    // up to the wanted one. Sequence numbers are compared because the two lookups give separate
    // packet objects.
    for (let packet = first; packet; packet = await packets.getNextPacket(packet)) {
      decoder.decode(packet.toEncodedVideoChunk())
      if (packet.sequenceNumber === last?.sequenceNumber) break
    }
    // Decoding runs in the background; without this wait, `close` would drop the pictures still
    // pending.
    await decoder.flush()
    decoder.close()
    turn += 1
  }

  // Done before `ratio` starts, so what only the first seek in a new preview costs is not
  // measured.
  await seek(0.1)
  const cost = await ratio(() => seek(times[turn % times.length] ?? 0), decode, 25)
  await editor.release({ texture })
  return cost
}
