/** How long the list of drafts takes to show its next page, among very many. */

import { create } from '@bufbuild/protobuf'
import {
  getVideoDarftList,
  insertVideoDarft,
} from '#app/pages/video_editor/editing/drafts_table.ts'
import { Database } from '#platform/database.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import type { Measurement } from './measurement.ts'
import { onPhone } from './phone.ts'
import { median, timeOf } from './ratio.ts'

export async function measure(): Promise<Measurement[]> {
  const value = await onPhone(slowestPage)
  return [{ name: '20 of 10,000 drafts, the slowest page', value, unit: 'ms', aim: 5 }]
}

async function slowestPage(): Promise<number> {
  await fill()
  const times: number[] = []
  for (let offset = 0; offset < 10_000; offset += 500) {
    const readings: number[] = []
    // A pause of the machine during one reading says nothing about the page.
    for (let turn = 0; turn < 5; turn++) readings.push(await timeOf(() => readPage(offset)))
    times.push(median(readings))
  }
  return Math.max(...times)
}

async function readPage(offset: number): Promise<void> {
  const page = await getVideoDarftList(offset)
  if (page.length !== 20) throw new Error(`a page of ${page.length} drafts`)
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
