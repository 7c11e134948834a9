import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { claimFolder } from './claim_folder.js'

const holder = `
  import { claimFolder } from './scripts/claim_folder.js'
  await claimFolder(process.argv[1])
  console.log('claimed')
  setInterval(() => {}, 1000)`

test('a folder is free again as soon as who has claimed it is killed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'plumo-claim-'))
  const other = spawn(process.execPath, ['--input-type=module', '-e', holder, folder])
  await once(other.stdout, 'data')
  await expect(claimFolder(folder)).rejects.toThrow('is in use')
  other.kill('SIGKILL')
  await once(other, 'exit')
  await claimFolder(folder)
  rmSync(folder, { recursive: true })
})
