/** The template library. */

import { type Endpoints, numberField, textField } from '#sample_server/calls.ts'
import {
  styles,
  type Template,
  templateIndustries,
  templateInfo,
  templates,
} from '#sample_server/content/templates.ts'
import { cursorPage } from '#sample_server/paging.ts'

/**
 * Both orders are descending: with usages of 5 and 9, `other - one` is 4, which is positive, so
 * the template with 9 comes first.
 */
const orders: Readonly<Record<string, (one: Template, other: Template) => number>> = {
  hot: (one, other) => other.recentUsage - one.recentUsage,
  time: (one, other) => other.id - one.id,
}

export const templateEndpoints: Endpoints = {
  '/rest/vista/studio/classification/template/option': () => ({
    classificationList: [
      { classId: 0, className: '全部' },
      ...Object.entries(styles)
        .map(([id, className]) => ({ classId: Number(id), className }))
        .reverse(),
    ],
    industryList: [
      { industryId: 0, industryName: '全部' },
      ...templateIndustries.map(({ id, name }) => ({ industryId: id, industryName: name })),
    ],
  }),

  '/rest/vistaStudio/template/cursor/list': (call) => {
    // 0 is the id of the entry "全部" in both option lists and also the default, so it switches the
    // filter off, as does leaving the field out.
    const industryId = numberField(call, 'industryId', 0)
    const classId = numberField(call, 'classId', 0)
    const found = templates.filter(
      (template) =>
        (!industryId || template.industryId === industryId) &&
        (!classId || template.styleId === classId),
    )
    // Without a match in `orders`, the templates keep the order of the content. Sorting has to
    // come before `cursorPage`, since a page cut first would be sorted only within itself.
    const order = orders[textField(call, 'sortType')]
    const { items, pcursor } = cursorPage(call, order ? found.toSorted(order) : found)
    return { dataList: items.map(templateInfo), pcursor }
  },
}
