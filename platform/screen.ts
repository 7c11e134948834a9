/** The phone's screen: whether it stays on or turns with the phone, and what its status bar lies on. */

import { methodContract } from '#platform/channel_contract.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'

export interface ScreenMethods {
  keepOn(call: { readonly on: boolean }): void
}

export const screenChannel = methodContract<ScreenMethods>('plumo_screen')

export interface OrientationService {
  /** Locks the app in portrait. Fails where the host turns the app with the phone. */
  keepUpright(): Promise<void>
  /**
   * From now on something in landscape is shown, or no longer. Users turn their phone for it; a host
   * that cannot be turned, such as a frame on a desk, gives the app a screen in landscape.
   */
  showLandscape(isShown: boolean): Promise<void>
}

export const orientationChannel = serviceContract<OrientationService>('plumo.host/orientation')

/** What lies below the phone's status bar, whose text and signs have to be seen on it. */
export type Ground = 'light' | 'dark'

export interface StatusBarService {
  /** Called with every change. The app starts on a light ground. */
  showOn(ground: Ground): Promise<void>
}

export const statusBarChannel = serviceContract<StatusBarService>('plumo.host/status_bar')

const orientation = hostService(orientationChannel)
const statusBar = hostService(statusBarChannel)

export const keepUpright = () => orientation.keepUpright()
export const showLandscape = (isShown: boolean) => orientation.showLandscape(isShown)
export const showStatusBarOn = (ground: Ground) => statusBar.showOn(ground)
