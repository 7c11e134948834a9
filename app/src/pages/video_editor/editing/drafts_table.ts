/**
 * The drafts of the video editor, one for each project. The misspelt names are those of the table
 * on the phone.
 */

import type { SqlValue } from '#platform/database.ts'
import { appDatabase, damagedCopyOf } from '#platform/database.ts'
import { directories, files } from '#platform/files.ts'
import { type VideoProjectWrapper, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { toNumberedJson } from '#proto/numbered_json.ts'

export interface VideoDarft {
  readonly darft_id: number | bigint
  readonly type: number
  /** The whole project, as `fromNumberedJson` reads it. */
  readonly data: string
  readonly create_time: number
  readonly change_time: number
}

const name = 'vela.db'
const openDatabase = appDatabase(name, [
  'CREATE TABLE darft(darft_id INTEGER PRIMARY KEY, type INTEGER, create_time INTEGER, change_time INTEGER, data TEXT)',
  // Without it, each page of the list would walk through the texts of all projects.
  'CREATE INDEX darft_change_time ON darft(change_time)',
])

const columns = 'type, data, create_time, change_time, darft_id'

/** In the order of `columns`. */
function valuesOf(project: VideoProjectWrapper): SqlValue[] {
  const data = toNumberedJson(VideoProjectWrapperSchema, project)
  return [project.videoType, data, project.createTime, project.modifyTime, project.projectId]
}

/** Gives the project's id; fails where the project has a draft already. */
export async function insertVideoDarft(project: VideoProjectWrapper): Promise<number | bigint> {
  const sql = `INSERT INTO darft (${columns}) VALUES (?, ?, ?, ?, ?)`
  const { lastInsertId } = await (await openDatabase()).run(sql, valuesOf(project))
  return lastInsertId
}

/** Gives the number of drafts that were changed: one, or none where there is no such draft. */
export async function updateVideoDarft(project: VideoProjectWrapper): Promise<number> {
  const sql =
    'UPDATE darft SET type = ?, data = ?, create_time = ?, change_time = ? WHERE darft_id = ?'
  const { changes } = await (await openDatabase()).run(sql, valuesOf(project))
  return changes
}

export async function getVideoDarft(id: bigint): Promise<VideoDarft | null> {
  const sql = `SELECT ${columns} FROM darft WHERE darft_id = ?`
  const [draft] = await (await openDatabase()).query<VideoDarft>(sql, [id])
  return draft ?? null
}

/** Of all drafts. */
export async function getVideoDarftIds(): Promise<bigint[]> {
  const sql = 'SELECT darft_id FROM darft'
  const drafts = await (await openDatabase()).query<Pick<VideoDarft, 'darft_id'>>(sql)
  return drafts.map(({ darft_id }) => BigInt(darft_id))
}

/** Tells of a project without a draft whether that may have been lost with a damaged file. */
export async function mayHaveLostVideoDarft(): Promise<(id: bigint) => boolean> {
  const damaged = await files.info(damagedCopyOf(`${directories.databases}/${name}`))
  // The id of a project tells when it was begun, in microseconds.
  const lostAt = BigInt(damaged?.changedAt ?? 0) * 1000n
  return (id) => id < lostAt
}

/** At most 20 drafts from `offset` on, the last changed first. */
export async function getVideoDarftList(offset: number): Promise<VideoDarft[]> {
  const sql = `SELECT ${columns} FROM darft ORDER BY change_time DESC LIMIT 20 OFFSET ?`
  return (await openDatabase()).query<VideoDarft>(sql, [offset])
}

/**
 * Replaces the draft by the one from before, or deletes it where there was none. Does nothing when the
 * draft has changed since `changeTime`.
 */
export async function putBackVideoDarft(
  before: VideoDarft | null,
  id: bigint,
  changeTime: bigint,
): Promise<void> {
  const ofThatTime = 'WHERE darft_id = ? AND change_time = ?'
  const database = await openDatabase()
  if (!before) {
    await database.run(`DELETE FROM darft ${ofThatTime}`, [id, changeTime])
    return
  }
  const { type, data, create_time, change_time } = before
  await database.run(
    `UPDATE darft SET type = ?, data = ?, create_time = ?, change_time = ? ${ofThatTime}`,
    [type, data, create_time, change_time, id, changeTime],
  )
}

/** Gives the number of drafts that were deleted. */
export async function deleteVideoDarft(id: bigint): Promise<number> {
  const { changes } = await (await openDatabase()).run('DELETE FROM darft WHERE darft_id = ?', [id])
  return changes
}
