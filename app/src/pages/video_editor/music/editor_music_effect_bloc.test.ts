/*
 * Checks where the effects of the first category come from when the library is loaded: from the
 * reply with the categories, or from a second request if that reply brings none. The one mock
 * answers both requests and tells them apart by their path.
 */
import { expect, test, vi } from 'vitest'
import { EditorMusicEffectBloc } from '#app/pages/video_editor/music/editor_music_effect_bloc.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'

const categoryList = [{ categoryId: 7, categoryName: '转场' }]
const bell = { name: '铃声' }
const whistle = { name: '口哨' }

test.each([
  ['come with the categories', { categoryList, homePage: [bell] }, [bell]],
  ['are asked for when they are missing', { categoryList }, [whistle]],
  ['are asked for when there are none', { categoryList, homePage: [] }, [whistle]],
  ['can be loaded again when there is nothing at all', {}, 'failed'],
])('the effects of the first category %s', async (_, data, expected) => {
  vi.spyOn(HttpManager.instance, 'request').mockImplementation(async ({ path, fields }) => {
    if (path.endsWith('/category/list')) return replyOf({ result: 1, data })
    // The reply has the number 7, but ids are read as bigint, so the second request must carry 7n.
    expect(fields?.body).toMatchObject({ categoryId: 7n })
    return replyOf({ result: 1, data: { dataList: [whistle] } })
  })
  const bloc = new EditorMusicEffectBloc()
  await bloc.getEffectCategoryList()
  expect(bloc.library.value).toMatchObject({ category: 0, effects: expected })
})
