/**
 * The drafts of the video editor, one for each project. The misspelt names are those of the table
 * on the phone.
 */

import type { SqlOutcome, SqlValue } from '#platform/database.ts'
import { appDatabase, damagedCopyOf } from '#platform/database.ts'
import { directories, files } from '#platform/files.ts'
import { LinkBrokenError } from '#platform/host_link.ts'
import { type VideoProjectWrapper, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { toNumberedJson } from '#proto/numbered_json.ts'

export interface VideoDarft {
  readonly darft_id: number | bigint
  readonly type: number
  /** The whole project, in the format of `fromNumberedJson`. */
  readonly data: string
  readonly create_time: number
  readonly change_time: number
}

const name = 'vela.db'
const openDatabase = appDatabase(name, [
  'CREATE TABLE darft(darft_id INTEGER PRIMARY KEY, type INTEGER, create_time INTEGER, change_time INTEGER, data TEXT)',
  // Without the index, each page of the list would read the texts of all projects.
  'CREATE INDEX darft_change_time ON darft(change_time)',
])

const columns = 'type, data, create_time, change_time, darft_id'

/** The values of a row, in the order of `columns`. */
function valuesOf(project: VideoProjectWrapper): SqlValue[] {
  const data = toNumberedJson(VideoProjectWrapperSchema, project)
  return [project.videoType, data, project.createTime, project.modifyTime, project.projectId]
}

/** Runs a statement that takes the project's values, and then the other ones. */
async function write(
  project: VideoProjectWrapper,
  sql: string,
  others: readonly SqlValue[] = [],
): Promise<SqlOutcome> {
  const database = await openDatabase()
  try {
    return await database.run(sql, [...valuesOf(project), ...others])
  } catch (error) {
    if (!(error instanceof LinkBrokenError)) throw error
    // Only the answer may be lost. The editor would take its own draft for that of another window.
    const { projectId, modifyTime } = project
    const draft = await getVideoDarft(projectId)
    if (!draft || BigInt(draft.change_time) !== modifyTime) throw error
    return { changes: 1, lastInsertId: projectId }
  }
}

/** Resolves with the project's id. Rejects if the project already has a draft. */
export async function insertVideoDarft(project: VideoProjectWrapper): Promise<number | bigint> {
  const sql = `INSERT INTO darft (${columns}) VALUES (?, ?, ?, ?, ?)`
  const { lastInsertId } = await write(project, sql)
  return lastInsertId
}

/**
 * Resolves with the number of changed drafts: one, or none if there is no such draft. With
 * `changeTime` also none if the draft has changed since then.
 */
export async function updateVideoDarft(
  project: VideoProjectWrapper,
  changeTime?: number | bigint,
): Promise<number> {
  const sql =
    'UPDATE darft SET type = ?, data = ?, create_time = ?, change_time = ? WHERE darft_id = ?'
  const { changes } = await (changeTime === undefined
    ? write(project, sql)
    : write(project, `${sql} AND change_time = ?`, [changeTime]))
  return changes
}

export async function getVideoDarft(id: bigint): Promise<VideoDarft | null> {
  const sql = `SELECT ${columns} FROM darft WHERE darft_id = ?`
  const [draft] = await (await openDatabase()).query<VideoDarft>(sql, [id])
  return draft ?? null
}

/** The ids of all drafts. */
export async function getVideoDarftIds(): Promise<bigint[]> {
  const sql = 'SELECT darft_id FROM darft'
  const drafts = await (await openDatabase()).query<Pick<VideoDarft, 'darft_id'>>(sql)
  return drafts.map(({ darft_id }) => BigInt(darft_id))
}

/**
 * Returns a function that tells whether a project may have lost its draft with a damaged database.
 */
export async function mayHaveLostVideoDarft(): Promise<(id: bigint) => boolean> {
  const damaged = await files.info(damagedCopyOf(`${directories.databases}/${name}`))
  // The id of a project is the time of its creation, in microseconds.
  const lostAt = BigInt(damaged?.changedAt ?? 0) * 1000n
  return (id) => id < lostAt
}

/** At most 20 drafts from `offset` on, the last changed first. */
export async function getVideoDarftList(offset: number): Promise<VideoDarft[]> {
  const sql = `SELECT ${columns} FROM darft ORDER BY change_time DESC LIMIT 20 OFFSET ?`
  return (await openDatabase()).query<VideoDarft>(sql, [offset])
}

/**
 * Restores an earlier draft, or deletes the present one if there was none before. Does nothing if
 * the draft has changed since `changeTime`.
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

/** Resolves with the number of deleted drafts. */
export async function deleteVideoDarft(id: bigint): Promise<number> {
  const { changes } = await (await openDatabase()).run('DELETE FROM darft WHERE darft_id = ?', [id])
  return changes
}
