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
const counts = modules.flatMap(({ count }) => count ?? [])

test('every count is within its aim', async () => {
  for (const count of counts) {
    for (const { name, value, aim } of await count()) expect(value, name).toBeLessThanOrEqual(aim)
  }
})
