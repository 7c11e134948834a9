/** Loads and uploads the files of a scene, and closes those that are no longer visible. */

import type { VideoSample } from 'mediabunny'
import { type EffectPart, loadEffect } from '#host/engine/compositor/effect_script.ts'
import { ProxyDecoder } from '#host/engine/compositor/proxy_decoder.ts'
import { type FilePicture, layersOf, type Scene } from '#host/engine/compositor/scene.ts'
import { type FilterLut, loadFilterLut } from '#host/engine/compositor/webgl/filter_lut.ts'
import { type Opened, OpenFiles } from '#host/engine/compositor/webgl/open_files.ts'
import { loadStill } from '#host/engine/compositor/webgl/still_texture.ts'
import { type PictureTexture, VideoTexture } from '#host/engine/compositor/webgl/video_texture.ts'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'

/** A decoded picture. It is uploaded to the GPU lazily. */
export interface LoadedPicture {
  /** Open until the film's next picture is asked for. Null for photos and drawn pictures. */
  readonly sample: VideoSample | null
  texture(): Promise<PictureTexture>
}

/** The files of a scene, by readers and paths. Unreadable files are missing. */
export interface SceneFiles<Picture = PictureTexture> {
  readonly pictures: ReadonlyMap<string, Picture>
  readonly filters: ReadonlyMap<string, FilterLut>
  readonly effects: ReadonlyMap<string, readonly EffectPart[]>
}

export class FileLoader {
  private readonly pictures = new OpenFiles((path, proxyOf?: string) =>
    this.openPicture(path, proxyOf),
  )
  private readonly filters = new OpenFiles((path) => this.openFilter(path))
  private readonly effects = new OpenFiles(openEffect)

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /**
   * `coming` is what will soon be visible for the first time: it is prefetched. `isAlone`: the scenes
   * after it will not be asked for at once.
   */
  async load(
    scene: Scene,
    coming: readonly FilePicture[],
    isAlone = false,
  ): Promise<SceneFiles<LoadedPicture>> {
    const layers = layersOf(scene)
    const filters = layers.flatMap(({ filter }) => filter ?? [])
    const effects = scene.steps.filter((step) => step.kind === 'effect')
    const wholeFile = (path: string) => ({ reader: path, path, seconds: 0 })
    const [pictures, filterPictures, effectParts] = await Promise.all([
      this.pictures.load(
        layers.map(({ picture }) => picture),
        coming,
        isAlone,
      ),
      this.filters.load(filters.map(({ path }) => wholeFile(path))),
      this.effects.load(effects.map(({ path }) => wholeFile(path))),
    ])
    return { pictures, filters: filterPictures, effects: effectParts }
  }

  /** Uploads the pictures as textures. */
  async upload(files: SceneFiles<LoadedPicture>): Promise<SceneFiles> {
    const pictures = new Map<string, PictureTexture>()
    await Promise.all(
      [...files.pictures].map(async ([reader, picture]) => {
        try {
          pictures.set(reader, await picture.texture())
        } catch (error) {
          // A picture that cannot be decoded, or was closed meanwhile, stays black.
          this.pictures.failures.set(reader, error)
        }
      }),
    )
    return { ...files, pictures }
  }

  /** Why the picture of this reader was missing. */
  failureOf(reader: string): unknown {
    return this.pictures.failures.get(reader)
  }

  /** Invalidates files that were overwritten or have come back. */
  async lookAgain(): Promise<void> {
    await Promise.all([this.pictures, this.filters, this.effects].map((open) => open.lookAgain()))
  }

  close(): void {
    for (const open of [this.pictures, this.filters, this.effects]) open.close()
  }

  private async openPicture(path: string, proxyOf?: string): Promise<Opened<LoadedPicture>> {
    const { gl } = this
    if (!proxyOf && (await isPhoto(path))) return openStill(gl, path)
    const film = proxyOf ? new ProxyDecoder(path, proxyOf) : new FrameDecoder(path)
    const texture = new VideoTexture(gl)
    return {
      async at(seconds, isAlone) {
        const sample = await film.at(seconds, isAlone)
        return { sample, texture: () => texture.show(sample) }
      },
      close() {
        film.close()
        texture.close()
      },
    }
  }

  private async openFilter(path: string) {
    const lut = await loadFilterLut(this.gl, path)
    return { at: () => lut, close: () => lut.close() }
  }
}

function openStill(gl: WebGL2RenderingContext, path: string): Opened<LoadedPicture> {
  let texture: Promise<PictureTexture> | null = null
  const still: LoadedPicture = {
    sample: null,
    texture() {
      texture ??= loadStill(gl, path)
      return texture
    },
  }
  return {
    at: () => still,
    close() {
      texture
        ?.then(({ planes }) => planes.forEach((plane) => void gl.deleteTexture(plane)))
        .catch(() => {})
    },
  }
}

async function openEffect(path: string): Promise<Opened<readonly EffectPart[]>> {
  const parts = await loadEffect(path)
  return { at: () => parts, close() {} }
}
