/** The films that the sample accounts have made before anybody logs in. */

import { accounts } from '#sample_server/accounts.ts'
import { daysAgo } from '#sample_server/content/dates.ts'
import { oneClickFilm, shapedVideoFile, type VideoFile } from '#sample_server/content/media.ts'
import { steadyNumber } from '#sample_server/content/steady.ts'
import { templateFilm } from '#sample_server/content/templates.ts'
import type { Product } from '#sample_server/memory.ts'

/**
 * Indexed by age plus kind, modulo 12, so the three kinds of a user begin with different names:
 * the first edit, age 0 of kind 2, takes the third one.
 */
const names = [
  '夏季新品三十秒',
  '门店开业预告',
  '老顾客怎么说',
  '后厨的一天',
  '周末限时活动',
  '新员工出镜第一条',
  '产品细节特写',
  '节日问候',
  '开箱版本二',
  '探店合集',
  '常见问题解答',
  '幕后花絮',
]

/** Template videos, one-click films and edits: how many the first user has; the others have fewer. */
const kinds: readonly { readonly count: number; readonly film: (id: number) => VideoFile }[] = [
  { count: 6, film: templateFilm },
  { count: 17, film: (id) => oneClickFilm(id) },
  { count: 23, film: (id) => shapedVideoFile(id, 'tall') },
]

/**
 * The count shrinks with the user's place: 6, 17 and 23 films for the first, 2, 5 and 6 for the
 * second, whose divisor is 4. Rounding up leaves no kind empty.
 */
export function seedProducts(): Product[] {
  const users = accounts.flatMap(({ users }) => users).filter(({ hasProfile }) => hasProfile)
  let id = 5_240_000_000
  return users.flatMap((user, place) =>
    kinds.flatMap(({ count, film }, source) =>
      Array.from({ length: Math.ceil(count / (1 + 3 * place)) }, (_, age) => {
        // Raised before its use, so the first film is 5,240,000,001. The counter lives outside the
        // loops, because starting anew for a user would repeat ids.
        id += 1
        return {
          ...film(id),
          id,
          userId: user.id,
          sourceType: source + 1,
          name: names[(age + source) % names.length] ?? '',
          bytes: steadyNumber(2_000_000, 9_000_000, id),
          readyAt: daysAgo(1 + age * 2),
        }
      }),
    ),
  )
}
