/** Checks rights and permissions, and shows a dialog if one is missing. */

import { showQuestion } from '#app/components/dialog/question_dialog.tsx'
import { AccountManager } from '#app/service/account/account_manager.ts'
import type { CreationRight } from '#app/service/account/user_info.ts'
import { goPermissionSetting } from '#packages/plumo_album/index.ts'
import { permissions } from '#platform/permissions.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Whether the user has the right. If not, a dialog tells so. */
export function checkRight(right: CreationRight): boolean {
  const isGiven = AccountManager.instance.hasRight(right)
  if (!isGiven) {
    showQuestion({ lines: ['非企业认证用户暂时无法', '创作视频'], confirmTitle: '知道了' })
  }
  return isGiven
}

/** Whether the app may use the album. If not, a dialog leads to the phone's settings. */
export async function checkAlbumPermission(): Promise<boolean> {
  const isGranted = (await permissions.request('photos')) === 'granted'
  if (!isGranted) showAlbumPermissionDialog()
  return isGranted
}

export const showAlbumPermissionDialog = (): void =>
  showQuestion({
    lines: ['尚未开启相册权限'],
    cancelTitle: '取消',
    confirmTitle: '去开启',
    onConfirm: () => unawaited(goPermissionSetting(), 'opening the settings'),
  })
