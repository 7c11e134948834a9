/** Brings what a scene names from its files to the painter, and lets go what is no longer seen. */

import { type EffectPart, loadEffect } from '#host/engine/compositor/effect_script.ts'
import { FilmPictures } from '#host/engine/compositor/film_pictures.ts'
import { type FilterCube, loadFilterCube } from '#host/engine/compositor/painting/filter_cube.ts'
import { type Opened, OpenFiles } from '#host/engine/compositor/painting/open_files.ts'
import {
  FilmTexture,
  type PictureTexture,
} from '#host/engine/compositor/painting/picture_texture.ts'
import { loadStill } from '#host/engine/compositor/painting/still_texture.ts'
import type { FilePicture, Layer, Scene } from '#host/engine/compositor/scene.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'

/** What the painter needs of a scene. A file that cannot be read is missing. */
export interface SceneFiles {
  readonly pictures: ReadonlyMap<string, PictureTexture>
  readonly filters: ReadonlyMap<string, FilterCube>
  readonly effects: ReadonlyMap<string, readonly EffectPart[]>
}

export class FileLoader {
  /**
   * The arrow functions put off reading `gl` until a file is opened: field initialisers can run
   * before the constructor has set it. `openEffect` needs no context and is passed as it is.
   */
  private readonly pictures = new OpenFiles((path) => this.openPicture(path))
  private readonly filters = new OpenFiles((path) => this.openFilter(path))
  private readonly effects = new OpenFiles(openEffect)

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** `coming` is what will soon be seen for the first time: it is opened ahead. */
  async load(scene: Scene, coming: readonly FilePicture[]): Promise<SceneFiles> {
    // A mix shows two layers at once, so the files of both are needed: a scene of one layer and
    // one mix gives three. Other steps, such as effects, add none.
    const layers = scene.steps.flatMap((step): Layer[] => {
      if (step.kind === 'mix') return [step.from, step.to]
      return step.kind === 'layer' ? [step] : []
    })
    const filters = layers.flatMap(({ filter }) => filter ?? [])
    const effects = scene.steps.filter((step) => step.kind === 'effect')
    // Filters and effects do not change with time: what opens them ignores the seconds, so 0
    // serves. With the path as reader too, two layers that share a filter make equal requests.
    const inTime = (path: string) => ({ reader: path, path, seconds: 0 })
    // The three kinds load side by side; if one of these calls rejects, so does the whole load.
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

  /**
   * A photo is loaded once, here. A film is only set up here: each call of `at` fetches the
   * picture for its time and hands it to the one texture that the film keeps until it is closed.
   */
  private async openPicture(path: string) {
    const { gl } = this
    if (await isPhoto(path)) return keep(gl, await loadStill(gl, path))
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
    const cube = await loadFilterCube(this.gl, path)
    // The cube's texture belongs to this entry, so closing the entry must delete it.
    return { at: () => cube, close: () => this.gl.deleteTexture(cube.texture) }
  }
}

function keep(gl: WebGL2RenderingContext, texture: PictureTexture): Opened<PictureTexture> {
  return {
    // A still looks the same at any time, so the seconds are ignored.
    at: () => texture,
    close() {
      // A picture can consist of several textures, and each has to be deleted.
      for (const plane of texture.planes) gl.deleteTexture(plane)
    },
  }
}

async function openEffect(path: string): Promise<Opened<readonly EffectPart[]>> {
  const parts = await loadEffect(path)
  // Nothing was made on the graphics context here, so there is no texture to delete.
  return { at: () => parts, close() {} }
}
