/** Sample lists for each state of a paged list. */

import { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import type { Music } from '#app/model/music.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { Answer } from '#app/service/network/server_call.ts'
import type { ListResponse } from '#packages/bq_paging_core/index.ts'

type MusicPage = Promise<Answer<ListResponse<Music>>>

/**
 * Music without an end: each load, also a refresh, gives the next page, and after the last the
 * first.
 */
export class SimpleListDataSource extends PMListDataSource<Music> {
  private pcursor = ''

  protected override async loadData(_isRefresh: boolean, cursor: string): MusicPage {
    const answer = await HttpService.requestEditorMusicData({ pcursor: this.pcursor })
    if (answer.failure) return answer
    const { items: data, pCursor } = answer.data
    this.pcursor = pCursor === 'no_more' ? '' : pCursor
    // The server's cursors come again in each round, and a repeated one would end the list.
    return { data: { data, hasMore: true, cursor: `${cursor}+` } }
  }
}

/** Keeps only the last two items when a further page is loaded. */
export class SimpleListEditorDataSource extends SimpleListDataSource {
  protected override loadData(isRefresh: boolean, cursor: string): MusicPage {
    if (!isRefresh && this.model.data.length > 2) {
      this.beginModifyTransaction(() =>
        this.setModel({ ...this.model, data: this.model.data.slice(-2) }),
      )
    }
    return super.loadData(isRefresh, cursor)
  }
}

const second = () => new Promise((resolve) => setTimeout(resolve, 1000))

export class SimpleListEmptyDataSource extends PMListDataSource<Music> {
  protected override async loadData(): MusicPage {
    await second()
    return { data: { hasMore: true } }
  }
}

export class SimpleListErrorDataSource extends PMListDataSource<Music> {
  protected override async loadData(): MusicPage {
    await second()
    return { failure: { message: '出错了', offline: true } }
  }
}
