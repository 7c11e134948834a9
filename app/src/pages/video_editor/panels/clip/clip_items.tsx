/*
 * Offers the buttons that cut, delete, copy and sort clips or change their speed, for the sheets
 * that show them. Each passes its tap to an action and takes no other until that action has
 * finished and a frame is drawn.
 */
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import {
  copyCurrentClip,
  cutCurrentClip,
  deleteCurrentClip,
  openSpeed,
  sortClips,
} from '#app/pages/video_editor/panels/clip/clip_item_actions.ts'
import styles from '#app/pages/video_editor/panels/clip/clip_items.module.css'

/** The buttons for the current clip: the selected one, or the one under the playhead. */
export function ClipItems() {
  return (
    <>
      <SecondItem icon={icon('cutapart')} title="分割" onTap={cutCurrentClip} />
      <SecondItem icon={icon('delete')} title="删除" onTap={deleteCurrentClip} />
      <span className={styles.divider} />
      <SecondItem icon={icon('speed')} title="变速" onTap={openSpeed} />
      <SecondItem icon={icon('copy')} title="复制" onTap={copyCurrentClip} />
      <SecondItem icon={icon('sort')} title="排序" onTap={sortClips} />
    </>
  )
}

/**
 * Turns `copy` into `secondlevel_icon_copy_white_m_normal@3x`.
 */
const icon = (name: string) => `secondlevel_icon_${name}_white_m_normal@3x`
