import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { Measurement } from './bench/measurement.ts'

interface Module {
  count?(): Promise<Measurement[]>
}

const names = readdirSync(join(import.meta.dirname, 'bench')).map((file) => file.replace('.ts', ''))
const modules = await Promise.all(
  names.map((name): Promise<Module> => import(`./bench/${name}.ts`)),
)
const counts = modules.flatMap(({ count }, at) => (count ? [{ name: names[at], count }] : []))

// One test for each, since together they may take longer than a test has on a busy machine.
test.each(counts)('the counts of $name are within their aims', async ({ count }) => {
  for (const { name, value, aim } of await count()) expect(value, name).toBeLessThanOrEqual(aim)
})
