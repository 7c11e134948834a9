/** The content of the home tab: banners, and the sections that the server has chosen. */

import type { Banner } from '#app/model/banner.ts'
import type { OneClickMovie } from '#app/model/feed_movie.ts'
import type { HomeItem } from '#app/model/home_item.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface HomeSections {
  /** Null until the first sections have come. */
  readonly items: readonly HomeItem[] | null
  /** The failure of the last request, if it has failed. */
  readonly failure: ServerFailure | null
}

export class HomeBloc {
  static readonly instance = new HomeBloc()

  /** Null until the banners have come or failed. */
  readonly banners = new Notifier<readonly Banner[] | null>(null)
  readonly sections = new Notifier<HomeSections>({ items: null, failure: null })
  /** Samples of one-click films, which also have a page of their own. */
  readonly movieList = new Notifier<readonly OneClickMovie[] | null>(null)
  private readonly requests = new LatestRequest()

  /** Shows the stored content first. Resolves when the new sections have come or failed. */
  async getData(): Promise<ServerFailure | null> {
    const isNewest = this.requests.begin()
    await Promise.all([this.getBannerList(isNewest), this.getArticleList(isNewest)])
    return this.sections.value.failure
  }

  private async getBannerList(isNewest: () => boolean): Promise<void> {
    const show = (banners: readonly Banner[]) => {
      if (isNewest()) this.banners.value = banners
    }
    const { data } = await HttpService.requestHomeBannerData(show)
    show(data ?? this.banners.value ?? [])
  }

  private async getArticleList(isNewest: () => boolean): Promise<void> {
    const show = (items: readonly HomeItem[]) => {
      if (!isNewest()) return
      const films = items.find(({ mode }) => mode === 'bigMovie')
      if (films?.mode === 'bigMovie') this.movieList.value = films.items
      this.sections.value = { items, failure: null }
    }
    this.sections.value = { ...this.sections.value, failure: null }
    const {
      data,
      failure,
      outdatedBy = null,
    } = await HttpService.requestHomeArticleData(this.sections.value.items ? undefined : show)
    if (data && !outdatedBy) show(data)
    else if (isNewest()) {
      this.sections.value = { ...this.sections.value, failure: failure ?? outdatedBy }
    }
  }
}
