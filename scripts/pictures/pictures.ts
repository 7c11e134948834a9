/** Every picture of the app. A new one is a row in the file of its topic. */

import { account } from './account.ts'
import { emptyPages } from './empty_pages.ts'
import { feeds } from './feeds.ts'
import { lessons } from './lessons.ts'
import { navigation } from './navigation.ts'
import type { Picture } from './picture.ts'
import { tabs } from './tabs.ts'

export const pictures: readonly Picture[] = [
  ...tabs,
  ...navigation,
  ...emptyPages,
  ...feeds,
  ...account,
  ...lessons,
]
