/**
 * The times of a film from which it can be decoded: its key frames, and the beginnings of its parts.
 * In seconds.
 */

import { EncodedPacketSink, type InputVideoTrack, type PacketRetrievalOptions } from 'mediabunny'
import { partAt, partsOf, timeInFile } from '#host/engine/media/played_parts.ts'

/** The last one up to this time; null before the first. */
export async function seekPointBefore(
  track: InputVideoTrack,
  seconds: number,
  options: PacketRetrievalOptions,
): Promise<number | null> {
  const part = partAt(track, seconds)
  if (seconds < part.at) return null
  const key = await new EncodedPacketSink(track).getKeyPacket(timeInFile(track, seconds), options)
  return key && Math.max(part.at, key.timestamp - part.ahead)
}

/** The next one after that from which this time is decoded; null behind the last. */
export async function seekPointAfter(
  track: InputVideoTrack,
  seconds: number,
  options: PacketRetrievalOptions,
): Promise<number | null> {
  const packets = new EncodedPacketSink(track)
  const part = partAt(track, seconds)
  const key = await packets.getKeyPacket(timeInFile(track, seconds), options)
  const next = key && (await packets.getNextKeyPacket(key, options))
  const time = next ? next.timestamp - part.ahead : Number.POSITIVE_INFINITY
  if (time < part.end) return time
  return partsOf(track)?.find(({ at }) => at > part.at)?.at ?? null
}
