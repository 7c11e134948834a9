/**
 * The base of the lists of the user's own films and drafts. A deleted item disappears at once, and
 * late pages do not bring it back.
 */

import { PagedList } from '#app/blocs/paged_list.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { AccountManager } from '#app/service/account/account_manager.ts'
import type { Answer, OnCopy } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export abstract class OwnList<T> extends PagedList<T> {
  private readonly deletedIds = new Set<unknown>()
  /** Those of the deleted items that may still be there. */
  private readonly refusedIds = new Set<unknown>()
  private readonly deletions = new Set<Promise<void>>()
  private deletionCount = 0

  /** Identifies an item across pages. */
  abstract idOf(item: T): unknown

  protected abstract readPage(
    page: number,
    onCopy?: OnCopy<readonly T[]>,
  ): Promise<Answer<readonly T[]>>

  /** `page` follows the last one; deletions may have moved the next items to an earlier one. */
  protected readNextPage(page: number): Promise<Answer<readonly T[]>> {
    return this.readPage(page)
  }

  protected abstract deleteForGood(item: T): Promise<Answer<void>>

  override getNewData(): Promise<void> {
    this.forgetRefusals()
    return super.getNewData()
  }

  /** Looks for what has changed elsewhere, where that is possible. */
  async renew(): Promise<void> {}

  /** Lets the next pages bring back what a server has refused to delete, if it is still there. */
  protected forgetRefusals(): void {
    for (const id of this.refusedIds) this.deletedIds.delete(id)
    this.refusedIds.clear()
  }

  /**
   * Removes the item at once, and puts it back if the deletion fails. One that the server refuses to
   * delete may already be gone: the next refresh tells.
   */
  deleteVideo(item: T): void {
    if (this.deletedIds.has(this.idOf(item))) return
    this.deletionCount++
    const deletion = this.delete(item).finally(() => this.deletions.delete(deletion))
    this.deletions.add(deletion)
    unawaited(deletion, 'deleting a video')
    // Loads more, since an empty list would otherwise claim that there is nothing.
    if (!this.items.length && !this.content.value.noMore) {
      unawaited(this.getMoreData(), 'loading the rest of a list')
    }
  }

  /** Stays true, also after a deletion that has failed: that only costs requests. */
  protected get hasDeleted(): boolean {
    return this.deletionCount > 0
  }

  /** Pending deletions belong to the last user, and do not delay the next one's. */
  override restart(items?: readonly T[]): void {
    this.deletions.clear()
    super.restart(items)
  }

  protected takeOut(isGone: (item: T) => boolean): void {
    const gone = this.items.filter(isGone)
    for (const item of gone) this.deletedIds.add(this.idOf(item))
    if (gone.length) this.items = this.merged(this.items)
  }

  /** Joins the lists without repeated and deleted items. The first version of an item counts. */
  protected merged(...lists: readonly (readonly T[])[]): readonly T[] {
    const items = new Map<unknown, T>()
    for (const item of lists.flat()) {
      const id = this.idOf(item)
      if (!items.has(id) && !this.deletedIds.has(id)) items.set(id, item)
    }
    return [...items.values()]
  }

  protected override joined(before: readonly T[], page: readonly T[]): readonly T[] {
    return this.merged(before, page)
  }

  /**
   * Repeats a request during which something was deleted: the page may lack items that have moved.
   */
  protected override async requestPage(
    page: number,
    onCopy?: OnCopy<readonly T[]>,
  ): Promise<Answer<readonly T[]>> {
    for (;;) {
      await Promise.all(this.deletions)
      const { deletionCount } = this
      const answer = await (page === 1 ? this.readPage(1, onCopy) : this.readNextPage(page))
      if (answer.failure || deletionCount === this.deletionCount) return answer
    }
  }

  private async delete(item: T): Promise<void> {
    const owner = AccountManager.instance.userId
    const id = this.idOf(item)
    const place = this.items.findIndex((other) => this.idOf(other) === id)
    this.deletedIds.add(id)
    this.items = this.merged(this.items)
    const { failure } = await this.deleteForGood(item)
    if (!failure) return
    showQToast(failure.message || '删除失败')
    if (failure.refusal) {
      this.refusedIds.add(id)
      return
    }
    this.deletedIds.delete(id)
    if (place < 0 || owner !== AccountManager.instance.userId) return
    this.items = this.merged(this.items.slice(0, place), [item], this.items.slice(place))
  }
}
