/**
 * Cuts the three display fonts that the app downloads at its first start. Wants Debian's package
 * fonts-noto-cjk-extra; the digits and Latin letters come from npm packages.
 */

import { readFile, writeFile } from 'node:fs/promises'
import subsetFont from 'subset-font'

const fonts = new URL('../../assets/fonts/', import.meta.url)
const modules = new URL('../../node_modules/', import.meta.url)

/** Where the simplified Chinese face lies in Noto's collection of five regions. */
const simplifiedChineseFace = 2

await cut('Din1451.ttf', await fromPackage('barlow-condensed', 500), latin())
await cut('Roboto-Regular.ttf', await fromPackage('roboto', 400), latin())
await cut(
  'SourceHanSansCN-Heavy2.ttf',
  faceOfCollection(
    await readFile('/usr/share/fonts/opentype/noto/NotoSansCJK-Black.ttc'),
    simplifiedChineseFace,
  ),
  latin() + everydayChinese(),
)

async function cut(name: string, font: Buffer, characters: string) {
  // Without it the glyphs for vertical writing and other regions come along.
  const noLayoutClosure = true
  const bytes = await subsetFont(font, characters, { targetFormat: 'truetype', noLayoutClosure })
  await writeFile(new URL(name, fonts), bytes)
  console.log(`${name}: ${Math.round(bytes.length / 1024)} kB`)
}

function fromPackage(name: string, weight: number) {
  const file = `@fontsource/${name}/files/${name}-latin-${weight}-normal.woff2`
  return readFile(new URL(file, modules))
}

function latin() {
  const codes = [...range(0x20, 0x7e), ...range(0xa0, 0xff), 0x20ac, 0x2122, 0x2212]
  return String.fromCodePoint(...codes, ...range(0x2010, 0x2026))
}

/** The 6763 characters of GB 2312 with its punctuation, read from the decoder's own table. */
function everydayChinese() {
  const rows = [...range(0xa1, 0xa3), ...range(0xb0, 0xf7)]
  const bytes = rows.flatMap((row) => range(0xa1, 0xfe).flatMap((cell) => [row, cell]))
  return new TextDecoder('gb18030').decode(Uint8Array.from(bytes)).replaceAll(/\p{Co}/gu, '')
}

function range(first: number, last: number) {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
}

/** One face of a collection as a font file of its own: its directory, then the tables it names. */
function faceOfCollection(collection: Buffer, index: number) {
  const directory = collection.readUInt32BE(12 + 4 * index)
  const tableCount = collection.readUInt16BE(directory + 4)
  const header = Buffer.from(collection.subarray(directory, directory + 12 + 16 * tableCount))
  const parts = [header]
  let end = header.length
  for (let entry = 12; entry < header.length; entry += 16) {
    const start = header.readUInt32BE(entry + 8)
    const length = header.readUInt32BE(entry + 12)
    const padded = Buffer.alloc(Math.ceil(length / 4) * 4)
    collection.copy(padded, 0, start, start + length)
    header.writeUInt32BE(end, entry + 8)
    parts.push(padded)
    end += padded.length
  }
  return Buffer.concat(parts)
}
