/** Films and sounds on the phone, for all who read them: each file is opened once. */

import { ALL_FORMATS, Input, UrlSource } from 'mediabunny'
import { files } from '#platform/files.ts'

interface OpenFilm {
  readonly input: Input
  readers: number
}

/** Open inputs by path and version, those used last at the end. */
const open = new Map<string, OpenFilm>()
const mostOpen = 8

/**
 * Lends the open file for as long as `read` runs. What it holds is told by its content: a file that
 * is no film and no sound fails at the first look into it.
 */
export async function readFilm<Result>(
  path: string,
  read: (film: Input) => Promise<Result>,
): Promise<Result> {
  const film = await openFilm(path)
  film.readers += 1
  try {
    return await read(film.input)
  } finally {
    film.readers -= 1
    closeOldest()
  }
}

async function openFilm(path: string): Promise<OpenFilm> {
  const info = await files.info(path)
  if (!info || info.isDirectory) throw new Error(`there is no file ${path}`)
  // A file that was written anew under its old name is another file.
  const key = `${path}:${info.modifiedAt}:${info.size}`
  const film = open.get(key) ?? { input: newInput(path), readers: 0 }
  open.delete(key)
  open.set(key, film)
  return film
}

function newInput(path: string): Input {
  const source = new UrlSource(new URL(files.url(path), location.href), {
    // The device answers at once or never: a file that has gone does not come back.
    getRetryDelay: (attempts) => (attempts < 3 ? 0.2 : null),
    maxCacheSize: 16 * 1024 ** 2,
  })
  return new Input({ source, formats: ALL_FORMATS })
}

function closeOldest(): void {
  for (const [key, film] of open) {
    if (open.size <= mostOpen) return
    if (film.readers > 0) continue
    open.delete(key)
    film.input.dispose()
  }
}
