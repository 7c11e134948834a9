import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/pages/video_editor/panel_parts/apply_to_all_button.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

/** The button in the upper left corner of a panel that applies its setting to all clips. */
export const ApplyToAllButton = ({ onTap }: { readonly onTap: () => void }) => (
  <button
    type="button"
    className={styles.button}
    onClick={() => {
      // Before the tap's work, whose own messages replace this one.
      showQToast('已经应用到全部')
      onTap()
    }}
  >
    <img src={imgNoX('video_filter_apply_all')} alt="" width={24} height={24} draggable={false} />
    应用到全部
  </button>
)
