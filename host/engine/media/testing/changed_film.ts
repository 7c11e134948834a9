/** Films whose packets a test has damaged or left out. */

import {
  ALL_FORMATS,
  BufferSource,
  BufferTarget,
  EncodedAudioPacketSource,
  type EncodedPacket,
  EncodedPacketSink,
  EncodedVideoPacketSource,
  Input,
  MkvOutputFormat,
  Mp4OutputFormat,
  Output,
  type OutputFormat,
} from 'mediabunny'

type Change = (packet: EncodedPacket) => EncodedPacket | null

/** A copy of a painted film with other packets; null leaves one out. */
export async function changeFilm(
  film: Uint8Array,
  changes: { readonly picture?: Change; readonly sound?: Change },
  format: OutputFormat = new Mp4OutputFormat(),
): Promise<Uint8Array> {
  const input = new Input({ source: new BufferSource(film), formats: ALL_FORMATS })
  const [pictures, sounds] = [
    await input.getPrimaryVideoTrack(),
    await input.getPrimaryAudioTrack(),
  ]
  if (!pictures || !sounds) throw new Error('the film has no picture or no sound')
  const target = new BufferTarget()
  const output = new Output({ format, target })
  const newPictures = new EncodedVideoPacketSource('avc')
  const newSounds = new EncodedAudioPacketSource('opus')
  output.addVideoTrack(newPictures)
  output.addAudioTrack(newSounds)
  await output.start()
  const { picture = same, sound = same } = changes
  const pictureConfig = await pictures.getDecoderConfig()
  for await (const packet of new EncodedPacketSink(pictures).packets()) {
    const changed = picture(packet)
    if (changed)
      await newPictures.add(changed, pictureConfig ? { decoderConfig: pictureConfig } : {})
  }
  newPictures.close()
  const soundConfig = await sounds.getDecoderConfig()
  for await (const packet of new EncodedPacketSink(sounds).packets()) {
    const changed = sound(packet)
    if (changed) await newSounds.add(changed, soundConfig ? { decoderConfig: soundConfig } : {})
  }
  await output.finalize()
  return new Uint8Array(target.buffer ?? [])
}

/** As from a recorder that counts on from an earlier film: an MKV file that begins at 20 s. */
export function withLateClock(film: Uint8Array): Promise<Uint8Array> {
  const later: Change = (packet) => packet.clone({ timestamp: packet.timestamp + 20 })
  return changeFilm(film, { picture: later, sound: later }, new MkvOutputFormat())
}

const same: Change = (packet) => packet

/** With bytes that no decoder can read. */
export const damaged: Change = (packet) =>
  packet.clone({ data: new Uint8Array(packet.byteLength).fill(255) })

/** As the slow motion of some phones: all units of the packet within one that is called a prefix. */
export const hidden: Change = (packet) => {
  const view = new DataView(packet.data.buffer, packet.data.byteOffset, packet.byteLength)
  const startCode = [0, 0, 0, 1]
  const units: number[] = [0x6e, 0xc0, 0x80, 0x0f]
  for (let at = 0; at < packet.byteLength; ) {
    const end = at + 4 + view.getUint32(at)
    units.push(...startCode, ...packet.data.subarray(at + 4, end))
    at = end
  }
  const data = new Uint8Array(4 + units.length)
  new DataView(data.buffer).setUint32(0, units.length)
  data.set(units, 4)
  return packet.clone({ data })
}
