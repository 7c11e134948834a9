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

/** Opens the database beforehand, so that the first call does not have to wait for it. */
export async function openVideoDarfts(): Promise<void> {
  await openDatabase()
}

const columns = 'type, data, create_time, change_time, darft_id'

/** The values of a row, in the order of `columns`. */
function valuesOf(project: VideoProjectWrapper): SqlValue[] {
  const data = toNumberedJson(VideoProjectWrapperSchema, project)
  return [project.videoType, data, project.createTime, project.modifyTime, project.projectId]
}

const update =
  'UPDATE darft SET type = ?, data = ?, create_time = ?, change_time = ? WHERE darft_id = ?'

const changedAt = (times: readonly bigint[]) => `change_time IN (${times.map(() => '?')})`

/** Runs a statement that takes the project's values. */
async function write(project: VideoProjectWrapper, sql: string): Promise<SqlOutcome> {
  const database = await openDatabase()
  try {
    return await database.run(sql, valuesOf(project))
  } catch (error) {
    if (!(error instanceof LinkBrokenError)) throw error
    // Only the answer may be lost, and the user need not save again.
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

/** Resolves with the number of changed drafts: one, or none if the project has no draft. */
export async function updateVideoDarft(project: VideoProjectWrapper): Promise<number> {
  const { changes } = await write(project, update)
  return changes
}

/** In place of the time of a draft's last change: there is no draft yet. */
export const notStored = 0n

/**
 * Stores the project if its draft was last changed at one of these times. Resolves with whether it
 * was. Sends a single message, since the page may be unloaded right after the call.
 */
export async function replaceVideoDarft(
  project: VideoProjectWrapper,
  changeTimes: readonly bigint[],
): Promise<boolean> {
  const replacement = {
    sql: `${update} AND ${changedAt(changeTimes)}`,
    values: [...valuesOf(project), ...changeTimes],
  }
  const addition = {
    sql: 'INSERT OR IGNORE INTO darft (darft_id, change_time) VALUES (?, ?)',
    values: [project.projectId, notStored],
  }
  const isNew = changeTimes.includes(notStored)
  const database = await openDatabase()
  const outcomes = await database.transaction(isNew ? [addition, replacement] : [replacement])
  return outcomes.at(-1)?.changes === 1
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

/** The number of drafts in one read of the database. */
export const kDraftPageSize = 20

/** A page of drafts from `offset` on, the last changed first. */
export async function getVideoDarftList(offset: number): Promise<VideoDarft[]> {
  const sql = `SELECT ${columns} FROM darft ORDER BY change_time DESC LIMIT ? OFFSET ?`
  return (await openDatabase()).query<VideoDarft>(sql, [kDraftPageSize, offset])
}

/**
 * Restores an earlier draft, or deletes the present one if there was none before; but only if that
 * was last changed at one of these times. Resolves with whether it was.
 */
export async function putBackVideoDarft(
  before: VideoDarft | null,
  id: bigint,
  changeTimes: readonly bigint[],
): Promise<boolean> {
  const row = before && [before.type, before.data, before.create_time, before.change_time]
  const sql = row ? update : 'DELETE FROM darft WHERE darft_id = ?'
  const database = await openDatabase()
  const { changes } = await database.run(`${sql} AND ${changedAt(changeTimes)}`, [
    ...(row ?? []),
    id,
    ...changeTimes,
  ])
  return changes === 1
}

/** Resolves with the number of deleted drafts. */
export async function deleteVideoDarft(id: bigint): Promise<number> {
  const { changes } = await (await openDatabase()).run('DELETE FROM darft WHERE darft_id = ?', [id])
  return changes
}
