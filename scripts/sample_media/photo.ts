/** Sample photos within drawings. */

import { fileURLToPath } from 'node:url'
import sharp from 'sharp'

const samples = new URL('../../assets/sample/', import.meta.url)

/** A sample photo as an address that an SVG can hold. */
export async function embed(name: string): Promise<string> {
  const photo = await sharp(fileURLToPath(new URL(name, samples)))
    .rotate()
    .resize(900, 900, { fit: 'outside' })
    .jpeg({ quality: 85 })
    .toBuffer()
  return `data:image/jpeg;base64,${photo.toString('base64')}`
}

interface Box {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** Fills the box with the middle of the photo. */
export function photo(address: string, { x, y, width, height }: Box): string {
  return `<svg x="${x}" y="${y}" width="${width}" height="${height}"><image width="${width}"
    height="${height}" preserveAspectRatio="xMidYMid slice" href="${address}"/></svg>`
}
