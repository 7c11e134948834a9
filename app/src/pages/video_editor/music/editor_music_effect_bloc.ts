/*
 * Holds the state of the sound effect library for the page that listens to it. Loading the
 * categories also fills the first one, from the same reply if it brings effects, otherwise through
 * showCategory. Both loads draw on one LatestRequest, so a reply that has been overtaken by a
 * newer load of either kind changes nothing.
 */
import type { SoundEffect, SoundEffectCategory } from '#app/model/sound_effect.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

interface SoundEffectLibrary {
  /** Empty until the server has sent the categories. */
  readonly categories: readonly SoundEffectCategory[]
  /** The index of the shown category. */
  readonly category: number
  readonly effects: readonly SoundEffect[] | 'loading' | 'failed'
}

/** The server's sound effects, one category at a time. */
export class EditorMusicEffectBloc {
  readonly library = new Notifier<SoundEffectLibrary>({
    categories: [],
    category: 0,
    effects: 'loading',
  })
  private readonly requests = new LatestRequest()

  /** Loads the categories, and selects the first one. */
  async getEffectCategoryList(): Promise<void> {
    const isNewest = this.requests.begin()
    this.show({ categories: [], category: 0, effects: 'loading' })
    const { data } = await HttpService.requestEditorEffectData()
    if (!isNewest()) return
    // A failed request ends here as two empty lists, and so as 'failed' below.
    const { categories = [], firstEffects = [] } = data ?? {}
    this.show({ categories })
    if (firstEffects.length > 0) this.show({ effects: firstEffects })
    else if (categories.length > 0) await this.showCategory(0)
    else this.show({ effects: 'failed' })
  }

  async showCategory(category: number): Promise<void> {
    const isNewest = this.requests.begin()
    this.show({ category, effects: 'loading' })
    // An index without a category, as in an empty list, leads to a request with the id 0n.
    const { categoryId } = this.library.value.categories[category] ?? {}
    const { data } = await HttpService.requestEditorEffectList(categoryId ?? 0n)
    // An empty list from the server stays an empty list; only absent data counts as a failure.
    if (isNewest()) this.show({ effects: data ?? 'failed' })
  }

  /** Tries again after a failure. */
  async refreshData(): Promise<void> {
    const { categories, category } = this.library.value
    // Without categories, the first request was the one that failed, so everything is loaded anew.
    // Otherwise the selected category is kept.
    await (categories.length > 0 ? this.showCategory(category) : this.getEffectCategoryList())
  }

  private show(change: Partial<SoundEffectLibrary>): void {
    this.library.value = { ...this.library.value, ...change }
  }
}
