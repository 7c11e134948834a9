/** The settings page: clears the caches, and leads to the pages about the app. */

import { clearDownloads } from '#app/cache/downloads.ts'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { showDebugger } from '#app/debug/debugger_entrance.ts'
import { clearSmallPictures } from '#app/pages/media/pictures/small_pictures.ts'
import { clearMadeFiles } from '#app/pages/media/transcode/made_files.ts'
import styles from '#app/pages/mine/setting_page.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { isTestChannel } from '#app/utils/common_utils/ui_utils.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { previewCopies } from '#platform/preview_copies.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Each entry starts its work without waiting, and the label given to unawaited names that work.
 * The entry for the tools appears, together with its divider, on test channels only.
 */
export default function SettingPage() {
  return (
    <QNavigationBar title="设置" showBorder>
      <Cell title="清除缓存" onTap={() => unawaited(clearCaches(), 'clearing the caches')} />
      <PMHDivider />
      <Cell
        title="关于我们"
        onTap={() => unawaited(appNavigator.pushNamed('plumo://dock/about'), 'opening about')}
      />
      {isTestChannel() && (
        <>
          <PMHDivider />
          <Cell title="开发调试" onTap={() => unawaited(showDebugger(), 'showing the tools')} />
        </>
      )}
    </QNavigationBar>
  )
}

/**
 * A whole row is one button, so a tap on the arrow counts as well. The arrow has an empty alt text
 * and adds nothing to the button's name.
 */
function Cell({ title, onTap }: { title: string; onTap: () => void }) {
  return (
    <button type="button" className={styles.cell} onClick={onTap}>
      {title}
      <img src={imgNoX('icon_next_arrow_gray')} alt="" width={16} height={16} />
    </button>
  )
}

async function clearCaches(): Promise<void> {
  try {
    // All caches are cleared at the same time, and the first failure ends the waiting. The others
    // are not stopped by it, so after a failure some caches may be empty and some still being
    // cleared.
    await Promise.all([
      HttpManager.instance.cache.clearCache(),
      clearMadeFiles(),
      clearSmallPictures(),
      clearDownloads(),
      previewCopies.clear(),
    ])
    // Reached only when every cache has been cleared.
    showQToast('缓存已清除')
  } catch (error) {
    showQToast('缓存清除失败')
    // The toast tells the user. Throwing again passes the error on to unawaited, which would
    // otherwise take the failed clearing for a success.
    throw error
  }
}
