/*
 * Draws the top of a category's page from layered pictures, the category's names and a close
 * button. It keeps no state: the category and the close handler come from the page.
 */
import type { Classify } from '#app/pages/video_editor/music/classify.ts'
import { ClassifyNames } from '#app/pages/video_editor/music/widget/classify_names.tsx'
import styles from '#app/pages/video_editor/music/widget/music_detail_top_widget.module.css'
import { CloseButton } from '#app/pages/video_editor/music/widget/music_title_bar.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface MusicDetailTopWidgetProps {
  /**
   * May be an empty object. React then leaves out the src of the cover and the names stay blank,
   * while the rest of the header, with its close button, is drawn as usual.
   */
  readonly classify: Partial<Classify>
  readonly onClose: () => void
}

/** The header with the category's names, and its picture as the cover of a record. */
export const MusicDetailTopWidget = ({ classify, onClose }: MusicDetailTopWidgetProps) => (
  <header className={styles.header}>
    <img className={styles.ground} src={imgNoX('music_top_bg.webp')} alt="" />
    <div className={styles.close}>
      <CloseButton onClose={onClose} />
    </div>
    <img className={styles.tape} src={imgNoX('editor_music_jiaodai_bg')} alt="" />
    <img className={styles.record} src={imgNoX('eidtor_classify_big_bg')} alt="" />
    <img className={styles.cover} src={classify.coverUrl} alt="" />
    <div className={styles.names}>
      <ClassifyNames {...classify} />
    </div>
  </header>
)
