/** Brings what a scene names from its files to the painter, and lets go what is no longer seen. */

import { type EffectPart, loadEffect } from '#host/engine/compositor/effect_script.ts'
import { FilmPictures } from '#host/engine/compositor/film_pictures.ts'
import {
  FilmTexture,
  type PictureTexture,
  stillTexture,
} from '#host/engine/compositor/painting/picture_texture.ts'
import type { FilePicture, Layer, Scene } from '#host/engine/compositor/scene.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import { files } from '#platform/files.ts'

/** What the painter needs of a scene. A file that cannot be read is missing. */
export interface SceneFiles {
  readonly pictures: ReadonlyMap<string, PictureTexture>
  readonly filters: ReadonlyMap<string, PictureTexture>
  readonly effects: ReadonlyMap<string, readonly EffectPart[]>
}

/** Something of a file that stays open from one scene to the next. */
interface OpenFile<Content> {
  readonly version: Promise<string>
  at(seconds: number): Promise<Content>
  close(): void
}

export class FileLoader {
  private readonly pictures = new OpenFiles((path) => this.openPicture(path))
  private readonly filters = new OpenFiles((path) => this.openFilter(path))
  private readonly effects = new OpenFiles(openEffect)

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** `coming` is what will soon be seen for the first time: it is opened ahead. */
  async load(scene: Scene, coming: readonly FilePicture[]): Promise<SceneFiles> {
    const layers = scene.steps.flatMap((step): Layer[] => {
      if (step.kind === 'mix') return [step.from, step.to]
      return step.kind === 'layer' ? [step] : []
    })
    const filters = layers.flatMap(({ filter }) => filter ?? [])
    const effects = scene.steps.filter((step) => step.kind === 'effect')
    const inTime = (path: string) => ({ reader: path, path, seconds: 0 })
    const [pictures, filterPictures, effectParts] = await Promise.all([
      this.pictures.load(
        layers.map(({ picture }) => picture),
        coming,
      ),
      this.filters.load(filters.map(({ path }) => inTime(path))),
      this.effects.load(effects.map(({ path }) => inTime(path))),
    ])
    return { pictures, filters: filterPictures, effects: effectParts }
  }

  /** Files may have been written anew, or have come back. */
  async lookAgain(): Promise<void> {
    await Promise.all([this.pictures, this.filters, this.effects].map((open) => open.lookAgain()))
  }

  close(): void {
    for (const open of [this.pictures, this.filters, this.effects]) open.close()
  }

  private async openPicture(path: string) {
    const { gl } = this
    if (await isPhoto(path)) return keep(gl, stillTexture(gl, await readStill(path)))
    const film = new FilmPictures(path)
    const texture = new FilmTexture(gl)
    return {
      at: async (seconds: number) => texture.show(await film.at(seconds)),
      close() {
        film.close()
        texture.close()
      },
    }
  }

  private async openFilter(path: string) {
    const file = new Blob([new Uint8Array(await files.read(path))])
    const picture = await createImageBitmap(file, {
      colorSpaceConversion: 'none',
      premultiplyAlpha: 'none',
    })
    return keep(this.gl, stillTexture(this.gl, picture, true))
  }
}

interface Opened<Content> {
  at(seconds: number): Content | Promise<Content>
  close(): void
}

class OpenFiles<Content> {
  private readonly known = new Map<string, OpenFile<Content>>()

  constructor(private readonly open: (path: string) => Promise<Opened<Content>>) {}

  /** What cannot be read is left out. */
  async load(
    wanted: readonly Pick<FilePicture, 'reader' | 'path' | 'seconds'>[],
    coming: readonly FilePicture[] = [],
  ): Promise<ReadonlyMap<string, Content>> {
    const inUse = new Set([...wanted, ...coming].map(keyOf))
    for (const [key, file] of this.known) {
      if (inUse.has(key)) continue
      file.close()
      this.known.delete(key)
    }
    const loaded = new Map<string, Content>()
    await Promise.all(
      wanted.map(async (picture) => {
        try {
          loaded.set(picture.reader, await this.file(picture).at(picture.seconds))
        } catch {
          // The file has gone, or was never readable: what it showed stays black.
        }
      }),
    )
    for (const picture of coming) {
      if (!this.known.has(keyOf(picture)))
        this.file(picture)
          .at(picture.seconds)
          .catch(() => {})
    }
    return loaded
  }

  async lookAgain(): Promise<void> {
    await Promise.all(
      [...this.known].map(async ([key, file]) => {
        const path = key.slice(key.indexOf('\n') + 1)
        const [before, now] = await Promise.all([file.version, fileVersion(path).catch(() => '')])
        if (before === now) return
        file.close()
        if (this.known.get(key) === file) this.known.delete(key)
      }),
    )
  }

  close(): void {
    for (const file of this.known.values()) file.close()
    this.known.clear()
  }

  private file(picture: Pick<FilePicture, 'reader' | 'path'>): OpenFile<Content> {
    const key = keyOf(picture)
    const known = this.known.get(key)
    if (known) return known
    const opening = this.open(picture.path)
    // One picture after the other: what is asked for while the film is opened ahead waits.
    let last: Promise<unknown> = opening
    const file: OpenFile<Content> = {
      version: fileVersion(picture.path).catch(() => ''),
      at(seconds) {
        const content = last.then(async () => (await opening).at(seconds))
        last = content.catch(() => {})
        return content
      },
      close: () => void opening.then((opened) => opened.close()).catch(() => {}),
    }
    this.known.set(key, file)
    return file
  }
}

const keyOf = ({ reader, path }: Pick<FilePicture, 'reader' | 'path'>) => `${reader}\n${path}`

function keep(gl: WebGL2RenderingContext, texture: PictureTexture): Opened<PictureTexture> {
  return {
    at: () => texture,
    close() {
      for (const plane of texture.planes) gl.deleteTexture(plane)
    },
  }
}

async function openEffect(path: string): Promise<Opened<readonly EffectPart[]>> {
  const parts = await loadEffect(path)
  return { at: () => parts, close() {} }
}

/** Pixels on the longer side: more would hardly be seen and fill the memory. */
const largestStill = 2560

/** Upright, whichever way the camera was held. */
async function readStill(path: string): Promise<ImageBitmap> {
  const file = new Blob([new Uint8Array(await files.read(path))])
  const whole = await createImageBitmap(file, { imageOrientation: 'from-image' })
  const scale = largestStill / Math.max(whole.width, whole.height)
  if (scale >= 1) return whole
  const [resizeWidth, resizeHeight] = [whole.width, whole.height].map((side) =>
    Math.round(side * scale),
  ) as [number, number]
  const small = await createImageBitmap(whole, { resizeWidth, resizeHeight, resizeQuality: 'high' })
  whole.close()
  return small
}
