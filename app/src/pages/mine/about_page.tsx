/** The app's name and version, and links to its agreements. */

import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { settings } from '#app/config/settings.ts'
import * as DebuggerEntrance from '#app/debug/debugger_entrance.ts'
import styles from '#app/pages/mine/about_page.module.css'
import { AgreementLinks } from '#app/pages/mine/agreement_links.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { deviceInfo } from '#platform/device_info.ts'
import { useGestures } from '#toolkit/gestures.ts'

/**
 * Takes the version, build and package name from the device info, which has to be loaded before
 * this renders, and makes a double tap on the logo the way to the debugging tools in beta builds.
 */
export default function AboutPage() {
  const { appVersion, buildNumber, packageName } = deviceInfo()
  // The beta id may stand anywhere in the package name, not only at its end.
  const isBeta = packageName.includes(settings.betaPackageId)
  // In other builds the double tap is still recognised, but does nothing.
  const logo = useGestures({ onDoubleTap: () => isBeta && DebuggerEntrance.showDebugger() })
  return (
    <QNavigationBar title="关于我们">
      <div className={styles.page}>
        <img ref={logo} src={imgNoX('logo')} alt="" width={89} height={89} />
        <h2>星桥帧工</h2>
        <p>Version {appVersion}</p>
        <p className={styles.build}>Build {buildNumber}</p>
        <AgreementLinks site={settings.apiBaseUrl} />
        <PMHDivider />
      </div>
    </QNavigationBar>
  )
}
