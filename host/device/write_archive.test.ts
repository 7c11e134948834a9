import { randomBytes } from 'node:crypto'
import { appendFile, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { writeArchive } from '#host/device/write_archive.ts'

test('a folder is packed while its files grow and go', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'archive-'))
  const archive = `${folder}.zip`
  onTestFinished(async () => {
    for (const path of [folder, archive]) await rm(path, { recursive: true, maxRetries: 3 })
  })
  await writeFile(join(folder, 'a film'), randomBytes(8_000_000))
  await writeFile(join(folder, 'log'), 'begun\n')
  await writeFile(join(folder, 'note'), 'gone soon')

  let isPacked = false
  const packing = writeArchive(folder, archive).finally(() => {
    isPacked = true
  })
  while (!isPacked) {
    await appendFile(join(folder, 'log'), 'a line\n')
    await rm(join(folder, 'note'), { force: true, maxRetries: 3 })
  }
  await expect(packing).resolves.toBeUndefined()
})
