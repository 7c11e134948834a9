/** Checks rights and permissions, and shows a dialog if one is missing. */

import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
  YYDialogText,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { AccountManager } from '#app/service/account/account_manager.ts'
import styles from '#app/service/account/permission_dialog_util.module.css'
import type { CreationRight } from '#app/service/account/user_info.ts'
import { goPermissionSetting } from '#packages/plumo_album/index.ts'
import { permissions } from '#platform/permissions.ts'
import { overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** Whether the user has the right. If not, a dialog tells so. */
export function checkRight(right: CreationRight): boolean {
  // The answer comes from the rights held by the account manager, so callers get it synchronously
  // and no server is asked.
  const isGiven = AccountManager.instance.hasRight(right)
  // The dialog is not awaited: the caller receives false while it is still open.
  if (!isGiven) showPermissionDialog()
  return isGiven
}

/**
 * The text names no particular right, so it is the same for each one that is missing. The single
 * button only closes the dialog, as the user can change nothing here.
 */
function showPermissionDialog(): void {
  overlays.open(
    ({ close }) => (
      <YYDialog label="非企业认证用户暂时无法创作视频">
        <div className={styles.message}>
          <YYDialogText>非企业认证用户暂时无法</YYDialogText>
          <YYDialogText>创作视频</YYDialogText>
        </div>
        <PMHDivider />
        <YYDialogRow>
          <PMDialogButton height={48} title="知道了" color="var(--color-blue)" onPressed={close} />
        </YYDialogRow>
      </YYDialog>
    ),
    kDialogOverlay,
  )
}

/** Whether the app may use the album. If not, a dialog leads to the phone's settings. */
export async function checkAlbumPermission(): Promise<boolean> {
  // Any result other than 'granted' counts as a refusal.
  const isGranted = (await permissions.request('photos')) === 'granted'
  if (!isGranted) showAlbumPermissionDialog()
  return isGranted
}

/**
 * Can also be called directly by code that has learned of the refusal in another way. Nothing is
 * returned, so a caller can't tell which button was pressed; after a visit to the settings the
 * permission has to be checked again.
 */
export function showAlbumPermissionDialog(): void {
  overlays.open(({ close }) => {
    // The dialog closes without waiting for the settings to open, so a slow or failing call can't
    // keep it on the screen. Cancelling closes it without that call.
    const openSettings = () => {
      unawaited(goPermissionSetting(), 'opening the settings')
      close()
    }
    return (
      <YYDialog label="尚未开启相册权限">
        <div className={styles.message}>
          <YYDialogText>尚未开启相册权限</YYDialogText>
        </div>
        <PMHDivider />
        <YYDialogRow>
          <PMDialogButton height={48} title="取消" color="#777" onPressed={close} />
          <PMVDivider />
          <PMDialogButton
            height={48}
            title="去开启"
            color="var(--color-blue)"
            onPressed={openSettings}
          />
        </YYDialogRow>
      </YYDialog>
    )
  }, kDialogOverlay)
}
