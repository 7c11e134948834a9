/** Takes the measurements of one module in `bench` and sets each beside its aim. */

import type { Measurement } from './bench/measurement.ts'

const { measure }: { measure?(): Promise<Measurement[]> } = await import(
  `./bench/${process.argv[2]}`
)
for (const { name, value, unit, aim } of (await measure?.()) ?? []) {
  const figure = `${value.toFixed(unit === '×' ? 2 : 0)} ${unit}`.padStart(9)
  console.log(`${value <= aim ? '✓' : '✗'} ${figure}  ${name} (aim: at most ${aim} ${unit})`)
}
