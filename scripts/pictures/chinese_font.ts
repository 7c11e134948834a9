/** Texts in pictures are drawn with Debian's Chinese fonts; without them they become boxes. */

import { spawnSync } from 'node:child_process'

export function requireChineseFont() {
  const { stdout } = spawnSync('fc-list', ['Noto Sans CJK SC:style=Medium'], { encoding: 'utf8' })
  if (!stdout) throw new Error('Install fonts-noto-cjk and fonts-noto-cjk-extra to draw texts')
}
