import styles from '#app/pages/video_editor/panel_parts/apply_to_all_button.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

/** The button in the upper left corner of a panel that applies its setting to all clips. */
export const ApplyToAllButton = ({ onTap }: { readonly onTap: () => void }) => (
  <button type="button" className={styles.button} onClick={onTap}>
    <img src={imgNoX('video_filter_apply_all')} alt="" width={24} height={24} draggable={false} />
    应用到全部
  </button>
)
