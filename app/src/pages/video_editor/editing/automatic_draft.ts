/** What is stored as the draft of a project while it is open, and what is put back afterwards. */

import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import {
  deleteUnsavedFiles,
  saveToDraftAction,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { isSameMessage } from '#proto/same_message.ts'

/** "changed" and "deleted": by another window, and so the draft was left alone. */
export type StoreOutcome = 'stored' | 'up to date' | 'changed' | 'deleted'

let writes: Promise<unknown> = Promise.resolve()

function write<Result>(writing: Promise<Result>): Promise<Result> {
  writes = Promise.allSettled([writes, writing])
  return writing
}

/** Resolves when all writes have ended. */
export const draftsStored = async (): Promise<void> => {
  await writes
}

/**
 * The draft of an open project. Automatic versions replace the draft from before and one another,
 * but never what another window has stored.
 */
export class AutomaticDraft {
  /** When the draft from before was changed. */
  private readonly timeBefore: bigint
  /**
   * When the stored draft may have been changed: with the last write that is known to have
   * succeeded, or with one after it.
   */
  private changeTimes: readonly bigint[]
  /** The state of the project in the last write, unless that has failed. */
  private written: VideoProjectWrapper | undefined
  /**
   * Whether the user has chosen to save or not, or has made a film of the project; nothing is stored
   * automatically after that.
   */
  private isDecided: boolean
  /** When another window stored the version that `store` has found last. */
  private foundTime: bigint | undefined
  /** The same of the version that the user has been told about. */
  private toldTime: bigint | undefined

  /**
   * `before`: the draft from before; undefined for a new project, and null if it was deleted
   * elsewhere, which is never undone automatically.
   */
  constructor(private readonly before: SqliteHander.VideoDarft | null | undefined) {
    this.timeBefore = before ? BigInt(before.change_time) : SqliteHander.notStored
    this.changeTimes = [this.timeBefore]
    this.isDecided = before === null
  }

  /** Whether an automatic version may be stored, about which the user has not decided. */
  get isPending(): boolean {
    return !this.isDecided && this.isReplaced
  }

  /** Whether the stored draft may be another one than before. */
  private get isReplaced(): boolean {
    return this.changeTimes.some((time) => time !== this.timeBefore)
  }

  /**
   * Stores the project automatically. The page may be unloaded right after the call, and so this
   * waits for no answer before it writes.
   */
  async store(project: VideoProjectWrapper, isEdited: boolean): Promise<StoreOutcome> {
    const { before, timeBefore, changeTimes } = this
    if (this.isDecided || isSameMessage(this.written, project)) return 'up to date'
    // A draft that was opened but not edited stays as it is, also when all edits have been undone.
    const isAsOpened = before && !isEdited
    if (isAsOpened && !this.isReplaced) return 'up to date'
    const time = isAsOpened ? timeBefore : BigInt(Date.now())
    this.written = project
    this.changeTimes = [...changeTimes, time]
    let isStored = false
    try {
      isStored = await write(
        isAsOpened
          ? SqliteHander.putBackVideoDarft(before, project.projectId, changeTimes)
          : SqliteHander.replaceVideoDarft(changed(project, { modifyTime: time }), changeTimes),
      )
    } finally {
      if (!isStored && this.written === project) this.written = undefined
    }
    const times = this.changeTimes
    if (isStored) {
      this.changeTimes = times.slice(times.lastIndexOf(time))
      return 'stored'
    }
    this.changeTimes = times.filter((other) => other !== time)
    const stored = await SqliteHander.getVideoDarft(project.projectId)
    if (!stored) return 'deleted'
    this.foundTime = BigInt(stored.change_time)
    return 'changed'
  }

  /** To be called when the user has been told that `store` has left the draft at "changed". */
  noteTold(): void {
    this.toldTime = this.foundTime
  }

  /**
   * Saves the project for the user. Leaves it at "changed" where that would replace what another
   * window has stored, unless the user has been told of that version. Rejects if it cannot be
   * written.
   */
  async save(project: VideoProjectWrapper): Promise<'stored' | 'changed'> {
    const stored = await SqliteHander.getVideoDarft(project.projectId).catch(() => null)
    const storedTime = stored && BigInt(stored.change_time)
    if (storedTime !== null && ![this.toldTime, ...this.changeTimes].includes(storedTime)) {
      this.toldTime = storedTime
      return 'changed'
    }
    this.isDecided = true
    const time = BigInt(Date.now())
    // A save whose answer is lost counts as failed, but may have been carried out.
    this.changeTimes = [...this.changeTimes, time]
    try {
      await write(saveToDraftAction(project, time))
      return 'stored'
    } catch (error) {
      this.isDecided = false
      throw error
    }
  }

  /** Restores the draft from before, for a user who leaves without saving. */
  async putBack(projectId: bigint): Promise<void> {
    const { before = null, changeTimes } = this
    this.isDecided = true
    if (!this.isReplaced) return
    const isPutBack = await write(SqliteHander.putBackVideoDarft(before, projectId, changeTimes))
    // A list that was read meanwhile shows the automatic version.
    if (isPutBack) eventBus.fire(new VideoDraftGeneratedEvent(before ? undefined : projectId))
  }

  /** Deletes the draft of a project of which a film has been made, and files that nobody needs. */
  async delete(projectId: bigint): Promise<void> {
    this.isDecided = true
    const { changeTimes } = this
    const isDeleted = await write(SqliteHander.putBackVideoDarft(null, projectId, changeTimes))
    // The draft of another window may be missing from the list of this one.
    eventBus.fire(new VideoDraftGeneratedEvent(isDeleted ? projectId : undefined))
    await deleteUnsavedFiles(projectId)
  }
}
