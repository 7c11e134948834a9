/**
 * What the lists of the user's own things have in common: what the user deletes goes at once, and no
 * page brings it back, however late it comes.
 */

import { PagedList } from '#app/blocs/paged_list.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { AccountManager } from '#app/service/account/account_manager.ts'
import type { Answer, OnCopy } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export abstract class OwnList<T> extends PagedList<T> {
  private readonly deletedIds = new Set<unknown>()
  private readonly deletions = new Set<Promise<void>>()
  private deletionCount = 0

  /** The same for the same thing on any page. */
  protected abstract idOf(item: T): unknown

  protected abstract readPage(
    page: number,
    onCopy?: OnCopy<readonly T[]>,
  ): Promise<Answer<readonly T[]>>

  protected abstract deleteForGood(item: T): Promise<Answer<void>>

  /** Takes it out of the list at once, and puts it back if it cannot be deleted. */
  deleteVideo(item: T): void {
    if (this.deletedIds.has(this.idOf(item))) return
    this.deletionCount++
    const deletion = this.delete(item).finally(() => this.deletions.delete(deletion))
    this.deletions.add(deletion)
    unawaited(deletion, 'deleting a video')
    // An empty list either has more, or says that it is empty.
    if (!this.items.length && !this.content.value.noMore) {
      unawaited(this.getMoreData(), 'loading the rest of a list')
    }
  }

  /** The next user does not wait for what the last one has deleted. */
  override restart(items?: readonly T[]): void {
    this.deletions.clear()
    super.restart(items)
  }

  protected takeOut(isGone: (item: T) => boolean): void {
    const gone = this.items.filter(isGone)
    for (const item of gone) this.deletedIds.add(this.idOf(item))
    if (gone.length) this.items = this.merged(this.items)
  }

  /** One list of them all: each thing once, as the first list has it, and nothing that was deleted. */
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

  /** Deletions move the pages: one that was read meanwhile may lack what has moved to the page before. */
  protected override async requestPage(
    page: number,
    onCopy?: OnCopy<readonly T[]>,
  ): Promise<Answer<readonly T[]>> {
    for (;;) {
      await Promise.all(this.deletions)
      const { deletionCount } = this
      const answer = await this.readPage(page === 1 ? 1 : this.pageToLoad(), onCopy)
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
    this.deletedIds.delete(id)
    showQToast(failure.message || '删除失败')
    if (place < 0 || owner !== AccountManager.instance.userId) return
    this.items = this.merged(this.items.slice(0, place), [item], this.items.slice(place))
  }
}
