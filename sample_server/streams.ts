/** The clips as streams: cut into pieces when first asked for, and played as films or for ever. */

import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { filesFolder } from '#sample_server/addresses.ts'

/** By the names that the playlists give them; the playlists, too. */
type Pieces = ReadonlyMap<string, Uint8Array<ArrayBuffer>>

const clipFolder = new URL('../assets/sample/clips/', import.meta.url)
const clips = new Map<string, Promise<Pieces>>()

export const streams = new Hono()

streams.get(`${filesFolder}/clips/:clip{clip_\\d+-\\d+\\.mp4}/:piece`, cors(), async (context) => {
  const { clip, piece } = context.req.param()
  const file = fileURLToPath(new URL(clip.replace(/-\d+/, ''), clipFolder))
  if (!existsSync(file)) return context.notFound()

  const cutting = clips.get(file) ?? cut(file)
  clips.set(file, cutting)
  const pieces = await cutting
  const content = piece === 'live.m3u8' ? livePlaylist(pieces) : pieces.get(piece)
  if (!content) return context.notFound()
  const type = piece.endsWith('.ts') ? 'video/mp2t' : 'application/vnd.apple.mpegurl'
  return context.body(content, 200, { 'content-type': type })
})

async function cut(file: string): Promise<Pieces> {
  // Loaded here, because most runs of the server never need it.
  const media = await import('mediabunny')
  const targets = new Map<string, InstanceType<typeof media.BufferTarget>>()
  const target = new media.PathedTarget('film.m3u8', ({ path }) => {
    const piece = new media.BufferTarget()
    targets.set(path, piece)
    return piece
  })
  const segmentFormat = new media.MpegTsOutputFormat()
  const format = new media.HlsOutputFormat({ segmentFormat, targetDuration: 5 })
  const output = new media.Output({ format, target })
  const source = new media.FilePathSource(file)
  const input = new media.Input({ formats: media.ALL_FORMATS, source })
  try {
    // The sound begins a little early. To cut that off, it would have to be encoded anew.
    const trim = { start: await input.getFirstTimestamp() }
    await (await media.Conversion.init({ input, output, trim })).execute()
  } finally {
    input.dispose()
  }
  return new Map(Array.from(targets, ([path, { buffer }]) => [path, new Uint8Array(buffer ?? [])]))
}

const livePieces = 5

/** The latest pieces of a film that has been on the air again and again since 1970. */
function livePlaylist(pieces: Pieces): string {
  let length = 0
  const film = new TextDecoder().decode(pieces.get('playlist-1.m3u8'))
  const parts = Array.from(film.matchAll(/#EXTINF:(.+),\n.+/g), ([text, seconds]) => {
    length += Number(seconds)
    return { text, end: length }
  })
  const now = Date.now() / 1000
  const running = parts.findIndex(({ end }) => end > now % length)
  const first = Math.floor(now / length) * parts.length + running - livePieces
  const lines = Array.from({ length: livePieces }, (_, index) => {
    const part = (first + index) % parts.length
    const startsAnew = part === 0 && index > 0
    return `${startsAnew ? '#EXT-X-DISCONTINUITY\n' : ''}${parts[part]?.text}\n`
  })
  return `#EXTM3U
#EXT-X-VERSION:3
#EXT-X-TARGETDURATION:5
#EXT-X-MEDIA-SEQUENCE:${first}
#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(first / parts.length)}
${lines.join('')}`
}
