/** Decodes a sound track in sequence: past damaged packets, and with the gaps of the recording. */

import {
  AudioSample,
  AudioSampleSink,
  type EncodedPacket,
  EncodedPacketSink,
  type InputAudioTrack,
  PCM_AUDIO_CODECS,
} from 'mediabunny'
import { PacketDecoder } from '#host/engine/media/packet_decoder.ts'
import { partsOf } from '#host/engine/media/played_parts.ts'

/**
 * Tolerance in seconds for the timestamp of a packet. Hardly any packet is shorter, so that a single
 * one that is missing leaves a gap.
 */
const jitter = 0.015
/**
 * Seconds by which the timestamps may drift away from the samples before the sound is corrected. The
 * samples are joined until then, since each correction is audible.
 */
const mostDrift = 0.04

/**
 * The samples that sound between two times, without gaps or overlaps except where packets are missing
 * or damaged. The caller closes them. When `signal` aborts, they end at once, also where a decoder
 * hangs.
 */
export function soundSamples(
  track: InputAudioTrack,
  from: number,
  to = Number.POSITIVE_INFINITY,
  signal?: AbortSignal,
): AsyncGenerator<AudioSample, void, undefined> {
  return partsOf(track)
    ? samplesOfParts(track, from, to, signal)
    : samplesInFile(track, from, to, signal)
}

async function* samplesOfParts(
  track: InputAudioTrack,
  from: number,
  to: number,
  signal?: AbortSignal,
) {
  for (const { at, end, ahead } of partsOf(track) ?? []) {
    if (end <= from || at >= to) continue
    const [start, stop] = [Math.max(at, from) + ahead, Math.min(end, to) + ahead]
    for await (const sample of samplesInFile(track, start, stop, signal)) {
      const heard = trimSound(sample, at + ahead, end + ahead)
      heard.setTimestamp(heard.timestamp - ahead)
      if (heard.numberOfFrames > 0) yield heard
      else heard.close()
    }
  }
}

/** What is heard of it between two times. Takes the sample over. */
export function trimSound(sample: AudioSample, from: number, to: number): AudioSample {
  const { timestamp, sampleRate, numberOfFrames } = sample
  const frame = (time: number) =>
    Math.min(Math.max(0, Math.round((time - timestamp) * sampleRate)), numberOfFrames)
  const [start, end] = [frame(from), frame(to)]
  if (start === 0 && end === numberOfFrames) return sample
  const trimmed = sample.trim(start, end)
  sample.close()
  return trimmed
}

async function* samplesInFile(
  track: InputAudioTrack,
  from: number,
  to: number,
  signal?: AbortSignal,
): AsyncGenerator<AudioSample, void, undefined> {
  const config = await track.getDecoderConfig()
  if (!config || !(await track.canDecode())) throw new Error('the sound cannot be decoded here')
  const isPlain = PCM_AUDIO_CODECS.some((codec) => codec === config.codec)
  const samples = isPlain
    ? new AudioSampleSink(track).samples(from, to)
    : decodedSamples(track, config, from, signal)
  /** The end of the last sample in frames: where it was put, and by its own timestamp. */
  let end = Number.NEGATIVE_INFINITY
  let toldEnd = Number.NEGATIVE_INFINITY
  for await (const sample of samples) {
    const { timestamp, sampleRate, numberOfFrames } = sample
    const told = Math.round(timestamp * sampleRate)
    const isBehindGap = told - toldEnd > jitter * sampleRate || told - end > mostDrift * sampleRate
    const start = isBehindGap ? Math.max(told, end) : end
    end = start + numberOfFrames
    toldEnd = told + numberOfFrames
    sample.setTimestamp(start / sampleRate)
    if (start < to * sampleRate && end > from * sampleRate) yield sample
    else sample.close()
    if (end >= to * sampleRate) return
  }
}

/** Each sample has the time of its packet: a decoder's own times run on over gaps. */
async function* decodedSamples(
  track: InputAudioTrack,
  config: AudioDecoderConfig,
  from: number,
  signal?: AbortSignal,
) {
  const packets = await packetsFrom(track, from)
  /** The packets that a decoder had taken before it failed. */
  const again: EncodedPacket[] = []
  const next = async () => again.shift() ?? (await packets.next()).value ?? null
  const skipped = skippedAtStart(config)
  let time = 0
  let decoder = new PacketDecoder(config, next, signal)
  try {
    for (;;) {
      let isFirst = true
      for (let data = await decoder.next(); data; data = await decoder.next()) {
        const { waiting } = decoder
        const sample = new AudioSample(data)
        // A Vorbis decoder has no sound for its first packet.
        if (isFirst && config.codec === 'vorbis') waiting.shift()
        time = waiting.shift()?.timestamp ?? time
        if (isFirst) {
          time += skipped
          while (waiting[0] && waiting[0].timestamp <= time) waiting.shift()
        }
        isFirst = false
        sample.setTimestamp(time)
        yield sample
      }
      if (!decoder.failure) return
      const damaged = decoder.waiting.shift()
      if (!damaged && isFirst) throw decoder.failure
      again.unshift(...decoder.waiting)
      decoder.close()
      decoder = new PacketDecoder(config, next, signal)
    }
  } finally {
    decoder.close()
    await packets.return()
  }
}

/** Begins so early that the decoder has settled at that time. */
async function packetsFrom(track: InputAudioTrack, from: number) {
  const sink = new EncodedPacketSink(track)
  const preRoll = (await track.getPreRollDuration()) ?? 0
  const start = (await sink.getPacket(from))?.timestamp ?? from
  const first = (await sink.getKeyPacket(start - preRoll)) ?? (await sink.getFirstKeyPacket())
  return sink.packets(first ?? undefined)
}

/** Seconds that an Opus decoder leaves out at its start, as the head of the stream says. */
function skippedAtStart({ codec, description }: AudioDecoderConfig): number {
  if (codec !== 'opus' || !description) return 0
  const head = ArrayBuffer.isView(description)
    ? new DataView(description.buffer, description.byteOffset, description.byteLength)
    : new DataView(description)
  return head.getUint16(10, true) / 48_000
}
