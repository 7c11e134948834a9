/** The app's own fonts, in the form in which the drawing library takes them. */

import type { LocalFont } from '@zumer/snapdom'
import { files } from '#platform/files.ts'
import { fontFiles } from '#platform/fonts.ts'

const addresses = new Map<string, string>()

/** Leaves out fonts that cannot be read. */
export async function appFonts(): Promise<LocalFont[]> {
  const fonts = [...fontFiles].map(async ([family, { path, weight }]) => {
    const address = addresses.get(path) ?? (await makeAddress(path))
    addresses.set(path, address)
    return { family, weight, src: address }
  })
  return (await Promise.allSettled(fonts)).flatMap((font) =>
    font.status === 'fulfilled' ? [font.value] : [],
  )
}

async function makeAddress(path: string): Promise<string> {
  const bytes = await files.read(path)
  return URL.createObjectURL(new Blob([new Uint8Array(bytes)], { type: 'font/ttf' }))
}
