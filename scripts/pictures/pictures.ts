/** Every picture of the app. A new one is a row in the file of its topic. */

import { account } from './account.ts'
import { analysis } from './analysis.ts'
import { coverStickers } from './cover_stickers.ts'
import { creation } from './creation.ts'
import { debugTools } from './debug_tools.ts'
import { editor } from './editor.ts'
import { editorPanels } from './editor_panels.ts'
import { emptyPages } from './empty_pages.ts'
import { feeds } from './feeds.ts'
import { lessons } from './lessons.ts'
import { music } from './music.ts'
import { navigation } from './navigation.ts'
import { picker } from './picker.ts'
import type { Picture } from './picture.ts'
import { players } from './players.ts'
import { tabs } from './tabs.ts'
import { transitions } from './transitions.ts'

/**
 * Spreading keeps every row as it is, so two topics that name the same file both stay in the list.
 * A new topic has to be imported and spread here as well: the test reads this list and cannot
 * notice rows that never reached it.
 */
export const pictures: readonly Picture[] = [
  ...tabs,
  ...navigation,
  ...emptyPages,
  ...feeds,
  ...account,
  ...lessons,
  ...creation,
  ...players,
  ...picker,
  ...editor,
  ...editorPanels,
  ...transitions,
  ...coverStickers,
  ...music,
  ...analysis,
  ...debugTools,
]
