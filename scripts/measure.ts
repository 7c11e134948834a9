/** Takes the measurements of one module in `bench` and sets each beside its aim. */

import * as QLog from '#app/utils/q_log.ts'
import type { Measurement } from './bench/measurement.ts'

type Take = () => Promise<Measurement[]>

// The app's own lines would hide the figures.
QLog.setUp({ print: () => {} })

const { count, measure }: { count?: Take; measure?: Take } = await import(
  `./bench/${process.argv[2]}`
)
const measurements = [...((await count?.()) ?? []), ...((await measure?.()) ?? [])]
for (const { name, value, unit, aim } of measurements) {
  const figure = `${value.toFixed(unit === '×' ? 2 : 0)} ${unit}`.padStart(9)
  console.log(`${value <= aim ? '✓' : '✗'} ${figure}  ${name} (aim: at most ${aim} ${unit})`)
}
