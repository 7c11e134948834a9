/** How long the list of drafts takes to show its next page, among very many. */

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { create } from '@bufbuild/protobuf'
import { getVideoDarftList, insertVideoDarft } from '#app/cache/sqlite_hander.ts'
import { createDevice } from '#host/device/device.ts'
import { readSettings } from '#host/device/settings.ts'
import { Database } from '#platform/database.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import type { Measurement } from './measurement.ts'

export async function measure(): Promise<Measurement[]> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const device = createDevice({ ...readSettings({}), dataFolder })
  const [app, host] = linkPair()
  device.connect(host)
  connectHost(app)
  try {
    await fill()
    const times: number[] = []
    for (let offset = 0; offset < 10_000; offset += 500) {
      const start = performance.now()
      const page = await getVideoDarftList(offset)
      times.push(performance.now() - start)
      if (page.length !== 20) throw new Error(`a page of ${page.length} drafts`)
    }
    const value = Math.max(...times)
    return [{ name: '20 of 10,000 drafts, the slowest page', value, unit: 'ms', aim: 5 }]
  } finally {
    device.close()
    await rm(dataFolder, { recursive: true, force: true })
  }
}

/** 10,000 drafts of a project with ten clips, changed in another order than they were made. */
async function fill(): Promise<void> {
  const trackAssets = Array.from({ length: 10 }, (_, index) => ({
    base: { assetId: BigInt(index), path: `/documents/videoeditor/${index}/clip.mp4`, duration: 3 },
    speed: 1,
    volume: 1,
  }))
  await insertVideoDarft(create(VideoProjectWrapperSchema, { projectId: 0n, trackAssets }))
  const database = await Database.open('/databases/vela.db')
  await database.run(`
    WITH RECURSIVE copy(number) AS (SELECT 1 UNION ALL SELECT number + 1 FROM copy LIMIT 9999)
    INSERT INTO darft SELECT number, type, create_time, number * 7919 % 10007, data FROM darft, copy`)
}
