/** Films and sounds on the phone, for all who read them: each file is opened once. */

import { ALL_FORMATS, CustomSource, Input, type InputVideoTrack } from 'mediabunny'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { files } from '#platform/files.ts'

interface OpenFilm {
  readonly input: Input
  readers: number
}

/** Open inputs by path and version, those used last at the end. */
const open = new Map<string, OpenFilm>()
const mostOpen = 8

/** A file that stays open until it is given back. */
export interface LentFilm {
  readonly film: Input
  giveBack(): void
}

/**
 * For those who read a file over a longer time. What it holds is told by its content: a file that
 * is no film and no sound fails at the first look into it.
 */
export async function lendFilm(path: string): Promise<LentFilm> {
  const key = `${path}:${await fileVersion(path)}`
  const film = open.get(key) ?? { input: newInput(path), readers: 0 }
  open.delete(key)
  open.set(key, film)
  film.readers += 1
  return {
    film: film.input,
    giveBack() {
      film.readers -= 1
      closeIdleFilms(mostOpen)
    },
  }
}

/** Lends the open file for as long as `read` runs. */
export async function readFilm<Result>(
  path: string,
  read: (film: Input) => Promise<Result>,
): Promise<Result> {
  const { film, giveBack } = await lendFilm(path)
  try {
    return await read(film)
  } finally {
    giveBack()
  }
}

/** The track with the moving picture. Throws where there is none that can be shown. */
export async function pictureTrack(film: Input): Promise<InputVideoTrack> {
  const track = await film.getPrimaryVideoTrack()
  if (!track) throw new Error('the file has no picture')
  if (!(await track.canDecode())) {
    throw new Error(`films in ${(await track.getCodec()) ?? 'this format'} cannot be decoded here`)
  }
  const config = await track.getDecoderConfig()
  if (config && !config.colorSpace?.matrix) {
    const colorSpace = await assumedColours(track)
    track.getDecoderConfig = async () => ({ ...config, colorSpace })
  }
  return track
}

/** What players of the browser take for the colours of a film that does not name them. */
async function assumedColours(track: InputVideoTrack): Promise<VideoColorSpaceInit> {
  const isSmall = (await track.getSquarePixelHeight()) < 720
  const name = isSmall ? 'smpte170m' : 'bt709'
  return { matrix: name, primaries: name, transfer: name, fullRange: false }
}

/** Closes those used longest ago until so many are left. A film that is asked for again reopens. */
export function closeIdleFilms(mostLeft = 0): void {
  for (const [key, film] of open) {
    if (open.size <= mostLeft) return
    if (film.readers > 0) continue
    open.delete(key)
    film.input.dispose()
  }
}

function newInput(path: string): Input {
  const source = new CustomSource({
    getSize: async () => (await files.info(path))?.size ?? 0,
    read: (start, end) => files.read(path, start, end),
    prefetchProfile: 'fileSystem',
    maxCacheSize: 16 * 1024 ** 2,
    // Reading ahead may fail: whoever needs those bytes asks again and is told.
    handleUnhandledError() {},
  })
  return new Input({ source, formats: ALL_FORMATS })
}
