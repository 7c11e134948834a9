/** All that the first view can do without: it starts as soon as that view is there. */

import { filter, from, merge, take } from 'rxjs'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { settings } from '#app/config/settings.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'
import * as Logger from '#app/logger/logger.ts'
import { updateLinkState } from '#app/redux/actions.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { consentGiven } from '#app/service/privacy_consent.ts'
import { initNetData } from '#app/start_network.ts'
import { downloadFont } from '#app/utils/font_res_manager.ts'
import * as QLog from '#app/utils/q_log.ts'
import { loadMissingPictures } from '#packages/plumo_image/index.ts'
import { leaveApp, onBackKey } from '#platform/app_lifecycle.ts'
import { type Connection, connectionChanges, currentConnection } from '#platform/connectivity.ts'
import { keepUpright } from '#platform/screen.ts'
import { overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

export function initApp(): void {
  AuthenticationBloc.instance.appStarted()
  unawaited(keepUpright(), 'keeping the app upright')
  Logger.addHomePageShowEvent()
  onBackKey(() => unawaited(goBack(), 'going back'))
  watchLinkState()
  // Nothing is fetched here until the user has given consent; the steps above do not wait for it.
  unawaited(consentGiven().then(fetchWhenConnected), 'fetching what all pages share')
}

/**
 * Fetches at once and once more at the next change to a working connection. take(1) ends the
 * subscription after that, so later losses of the network do not repeat the requests.
 */
function fetchWhenConnected(): void {
  fetchFromServer()
  // Repeats the requests that fail when the app starts without a network.
  connectionChanges.pipe(filter(isConnected), take(1)).subscribe({
    next: fetchFromServer,
    error: (error) => QLog.e(`nobody tells when the network is back: ${error}`),
  })
}

/**
 * Can run twice in one start, so whatever is added here must bear being repeated.
 */
function fetchFromServer(): void {
  initNetData()
  getFontRes()
}

const isConnected = (connection: Connection) => connection !== 'none'

async function goBack(): Promise<void> {
  // The order decides what "back" means: an open overlay takes the key first, then the navigator
  // may pop a page, and the app is left when neither did anything. If an overlay handles it,
  // maybePop is not called, so one press does not close two things.
  if (overlays.back() || (await appNavigator.maybePop())) return
  await leaveApp()
}

function watchLinkState(): void {
  // The present state comes first from a promise and later ones from the stream, so the store is
  // right even if the network does not change after the start.
  merge(from(currentConnection()), connectionChanges).subscribe({
    next(connection) {
      const connected = isConnected(connection)
      // The store is updated before the event is fired, so listeners that read the store find the
      // new state. With the connection "none", both get false and no pictures are loaded.
      updateLinkState(connected)
      if (connected) loadMissingPictures()
      eventBus.fire(new LinkStateEvent(connected))
    },
    // An error ends the merged stream: the store then keeps its last state and no further
    // LinkStateEvent is fired from here.
    error: (error) => QLog.e(`the phone does not tell of its network: ${error}`),
  })
}

/** For numbers, for Latin letters, and for the titles that users give their videos. */
const fonts = {
  Din1451: 'Din1451.ttf',
  Roboto: 'Roboto-Regular.ttf',
  SourceHanSansCN: 'SourceHanSansCN-Heavy2.ttf',
}

function getFontRes(): void {
  for (const [family, file] of Object.entries(fonts)) {
    const url = `${settings.staticBaseUrl}/udata/pkg/BQ-PLUMO/${file}`
    // Each font loads on its own; one that fails is logged under its name and does not hold up the
    // others.
    unawaited(downloadFont(family, url), `loading the font ${family}`)
  }
}
