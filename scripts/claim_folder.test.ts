/*
 * Claims one folder from separate processes: while the first lives, a second claim must fail, and
 * after a SIGKILL, which lets no exit handler run, the next must succeed.
 */
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const claim = `
  import { claimFolder } from './scripts/claim_folder.js'
  await claimFolder(process.argv[1])
  console.log('claimed')`
/**
 * The timer keeps the process, and with it the lock, alive after the claim.
 */
const hold = `${claim}
  setInterval(() => {}, 1000)`

test('a folder is free again as soon as who has claimed it is killed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'plumo-claim-'))
  const valuesFor = (program: string) => ['--input-type=module', '-e', program, folder]
  const claimOnce = () => spawnSync(process.execPath, valuesFor(claim), { encoding: 'utf8' })

  const other = spawn(process.execPath, valuesFor(hold))
  // The output `claimed` tells that the lock is held.
  await once(other.stdout, 'data')
  expect(claimOnce().stderr).toContain('is in use')
  other.kill('SIGKILL')
  await once(other, 'exit')
  expect(claimOnce().stdout).toContain('claimed')
  rmSync(folder, { recursive: true })
})
