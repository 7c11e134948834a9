/** The list of songs of one category of the library, or of all categories. */

import { CursorList } from '#app/blocs/cursor_list.ts'
import type { Music } from '#app/model/music.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

export class EditorMusicBloc extends CursorList<Music> {
  constructor(private readonly categoryId?: ServerId) {
    super()
  }

  protected override idOf({ id }: Music) {
    return id
  }

  protected override requestFrom(pcursor: string) {
    return HttpService.requestEditorMusicData({ pcursor, categoryId: this.categoryId })
  }
}
