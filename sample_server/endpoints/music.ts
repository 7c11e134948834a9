/** Music and sound effects for the editor. */

import { type Endpoints, numberField } from '#sample_server/calls.ts'
import { music, soundEffects } from '#sample_server/content/sounds.ts'
import { cursorPage } from '#sample_server/paging.ts'

export const musicEndpoints: Endpoints = {
  '/rest/vistaStudio/material/music/list': (call) => {
    const categoryId = numberField(call, 'categoryId', 0)
    const { items, pcursor } = cursorPage(
      call,
      music.filter((piece) => !categoryId || piece.categoryId === categoryId),
    )
    return { dataList: items.map(({ categoryId: _, ...piece }) => piece), pcursor }
  },

  '/rest/vistaStudio/material/soundeffect/category/list': () => ({
    categoryList: soundEffects.map(({ id, name }) => ({ categoryId: id, categoryName: name })),
    homePage: soundEffects[0]?.effects,
  }),

  '/rest/vistaStudio/material/soundeffect/list': (call) => {
    const categoryId = numberField(call, 'categoryId')
    return {
      dataList: soundEffects.find(({ id }) => id === categoryId)?.effects ?? [],
      pcursor: 'no_more',
    }
  },
}
