/** Takes the measurements of all modules in `bench` and sets each beside its aim. */

import { readdir } from 'node:fs/promises'
import type { Measurement } from './bench/measurement.ts'

const folder = new URL('bench/', import.meta.url)

for (const file of (await readdir(folder)).sort()) {
  const { measure }: { measure?(): Promise<Measurement[]> } = await import(`${folder}${file}`)
  for (const { name, value, unit, aim } of (await measure?.()) ?? []) {
    const figure = `${value.toFixed(unit === '×' ? 2 : 0)} ${unit}`.padStart(9)
    console.log(`${value <= aim ? '✓' : '✗'} ${figure}  ${name} (aim: at most ${aim} ${unit})`)
  }
}
