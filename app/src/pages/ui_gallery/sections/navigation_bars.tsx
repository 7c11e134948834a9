/*
 * Renders three navigation bars with fixed props and no state: a PMNavigationBar without a way
 * back, then QNavigationBar in light and dark colours. All are wide examples. QNavigationBar gets
 * null as its children, so no page content comes with it.
 */
import { PMNavigationBar } from '#app/components/standard/standard_navigation_bar.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'

export default function NavigationBars() {
  return (
    <>
      <Example title="PMNavigationBar without a way back" isWide>
        <PMNavigationBar ignoreStatusBar titleWidget={<b>titleWidget</b>} showBack={false} />
      </Example>
      <Example title="QNavigationBar: light" isWide>
        <QNavigationBar title="设置" showBorder>
          {null}
        </QNavigationBar>
      </Example>
      <Example title="QNavigationBar: dark" isWide>
        <QNavigationBar
          title="一键大片智能剪辑"
          backgroundColor="#19191e"
          titleColor="#e0e0e0"
          whiteBackIcon
        >
          {null}
        </QNavigationBar>
      </Example>
    </>
  )
}
