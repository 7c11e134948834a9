/** The privacy notice, which blocks the app until the user agrees to it. */

import { YYDialog, YYDialogRow } from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { AgreementLinks } from '#app/pages/mine/agreement_links.tsx'
import styles from '#app/pages/mine/privacy_dialog_manager.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { giveConsent, refuseConsent } from '#app/service/privacy_consent.ts'
import { leaveApp } from '#platform/app_lifecycle.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Serves as the heading and as the accessible name of the dialog.
 */
const title = '温馨提示'
/**
 * The line breaks are part of the text, so indenting these lines would change it.
 */
const notice = `欢迎您使用星桥帧工APP，请您充分阅读并理解《用户服务协议》和《隐私保护政策》：
1.为了您浏览、下载短视频以及缓存相关文件，我们会申请储存权限，同时，为了信息推送和安全风控所需，我们会申请系统权限收集设备信息、日志信息。
2.为了实现信息分享目的，我们可能会调用剪切板并读取您剪切板中的口令内容用于本地匹配。
3.为了更好的向您提供发布信息、注册认证、交流互动、搜索查询等相关服务，我们根据您使用服务的具体功能的需要，在应用启动、运营时收集您的电话号码等必要的个人信息。您有权拒绝提供这些信息，但这将导致您无法使用相关特定功能。
4.我们会努力采取各种安全技术保护您的个人信息，未经您同意，我们不会从第三方获取、共享或对外提供您的信息。
5.我们尊重您的选择权，您可以访问、更正、删除您的个人信息并管理您的授权，我们也为您提供注销、投诉渠道。
`

/** Shows the notice until the user has agreed. */
export function show(): void {
  // A route, since its links open pages above it. An overlay would lie over them.
  const notice = appNavigator.push({
    name: 'privacyNotice',
    view: <PrivacyNotice />,
    closesItself: true,
    transition: 'fade',
  })
  // The promise of push settles only when the notice closes, so show returns at once and does not
  // wait for the answer. It does not check for an earlier consent either; the caller does that
  // with waitForConsent.
  unawaited(notice, 'showing the privacy notice')
}

/**
 * There are three ways to answer: the two buttons and the back gesture. Only agreeing closes the
 * route.
 */
function PrivacyNotice() {
  const { close } = useRoute()
  // Going back counts as refusing. The guard returns false, which keeps the route open.
  useBackGuard(refuse)

  const agree = () => {
    // Consent is given before the notice closes, so the app is never uncovered without it.
    giveConsent()
    close()
  }
  return (
    <div className={styles.cover}>
      <img src="assets/images/ic_splash_text.webp" alt="" />
      <div className={styles.barrier}>
        <YYDialog label={title}>
          <h1 className={styles.title}>{title}</h1>
          <div className={styles.notice}>
            <p>{notice}</p>
          </div>
          <div className={styles.links}>
            完整
            <AgreementLinks site={settings.webBaseUrl} />
          </div>
          <PMHDivider />
          <YYDialogRow>
            <PMDialogButton
              height={48}
              title="不同意"
              color="var(--color-text-muted)"
              onPressed={refuse}
            />
            <PMVDivider />
            <PMDialogButton height={48} title="同意" color="var(--color-blue)" onPressed={agree} />
          </YYDialogRow>
        </YYDialog>
      </div>
    </div>
  )
}

/** The notice stays open, so that a user who comes back can still agree. */
function refuse(): false {
  // The button and the back guard share this function. The button has no use for the result, the
  // guard needs it.
  refuseConsent()
  // Leaving is asked of the host and not waited for, since the guard needs its answer at once.
  unawaited(leaveApp(), 'leaving the app')
  return false
}
