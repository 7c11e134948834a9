/*
 * Runs the asynchronous and the synchronous rename against a file that is really open elsewhere. A
 * worker opens the old file, reports that and closes it 300 ms later. On Windows the retries have
 * to outlast that time; on other systems the first try succeeds.
 */
import { once } from 'node:events'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { afterAll, expect, test } from 'vitest'
import { renamePatiently, renamePatientlySync } from './patient_files.js'

const folder = mkdtempSync(join(tmpdir(), 'plumo-rename-'))
const [part, place] = [join(folder, 'part'), join(folder, 'settings')]
afterAll(() => rmSync(folder, { recursive: true }))

/** Opens the file for a moment. On Windows alone nothing can replace it then. */
const holder = `
  const { closeSync, openSync } = require('node:fs')
  const { parentPort, workerData } = require('node:worker_threads')
  const file = openSync(workerData)
  parentPort.postMessage('held')
  setTimeout(() => closeSync(file), 300)`

test.each([renamePatiently, renamePatientlySync])(
  'a new file takes the place of one that is still held (%o)',
  async (rename) => {
    writeFileSync(place, 'old')
    writeFileSync(part, 'new')
    // The holder needs a thread of its own: renamePatientlySync blocks this one, so a timer here
    // could not close the file meanwhile.
    await once(new Worker(holder, { eval: true, workerData: place }), 'message')
    await rename(part, place)
    expect(readFileSync(place, 'utf8')).toBe('new')
  },
)
