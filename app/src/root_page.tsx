/** The app's root view: its pages, and the overlays above them. */

import { updateAfflatusBgState } from '#app/redux/actions.ts'
import { useStoreConnection } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AfflatusBgWidget } from '#app/widgets/afflatus_bg_widget.tsx'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

export function RootPage() {
  const shadeHeight = useStoreConnection(({ afflatusBgShow }) => afflatusBgShow)
  return (
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
      <AfflatusBgWidget
        height={shadeHeight}
        onTap={() => unawaited(closeFilterPanel(), 'closing the filter panel')}
      />
    </OverlayLayer>
  )
}

async function closeFilterPanel(): Promise<void> {
  updateAfflatusBgState(0)
  // No request: the module is in memory, since one of its panels is open.
  const { closeOpenTab } = await import('#app/blocs/sort_tab_bloc.ts')
  closeOpenTab()
}
