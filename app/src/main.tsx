/**
 * Starts the app: the host calls `main` with its link and the element that is the phone's screen.
 */

import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import '#app/components/standard/palette.css'
import * as DebuggerEntrance from '#app/debug/debugger_entrance.ts'
import { initVelaService } from '#app/grpcx_init/vela_service_manager.ts'
import { initApp } from '#app/init_app.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import { recordPageShow } from '#app/logger/page_show.ts'
import { RootPage } from '#app/root_page.tsx'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { openLink, showPrivacyIfNeeded, startPages } from '#app/routers/start_pages.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { initNetWork } from '#app/start_network.ts'
import * as Utils from '#app/utils/common_utils/ui_utils.ts'
import { initDeviceId } from '#app/utils/deviceid_manager.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { observePages } from '#packages/bq_page/index.ts'
import { reportUncaughtErrors } from '#packages/bq_perf_exception/index.ts'
import { FPSMonitor } from '#packages/bq_perf_fps/index.ts'
import { LaunchMonitor } from '#packages/bq_perf_launch/index.ts'
import { PerfMemMonitor } from '#packages/bq_perf_mem/index.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, type HostLink } from '#platform/host_link.ts'
import { watchScreen } from '#toolkit/screen.ts'
import { logFailuresWith, unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/**
 * Resolves once the first view is rendered. The host must be connected before `start`, whose first
 * steps already ask the phone for data.
 */
export async function main(link: HostLink, element: HTMLElement): Promise<void> {
  connectHost(link)
  const started = start(element)
  // `start` has only run to its first `await` here, so the service is registered early enough for
  // a link that arrives during the start. Such a link waits for `started` and opens afterwards.
  initVelaService({
    // A phone may start the app with a link, which comes before there are pages.
    openUrl: (url) => started.then(() => openLink(url)),
    currentUserId: () => AccountManager.instance.userId ?? undefined,
  })
  await started
}

async function start(element: HTMLElement): Promise<void> {
  watchScreen(element)
  QLog.setUp({ tag: 'PLUMO' })
  // Needs the log set up above, and comes before the steps whose failures it should record.
  logFailuresWith((what, error) => QLog.e(`${what} failed: ${error}`))
  observePages(new FPSMonitor(), new PerfMemMonitor())

  startPages()
  const phone = loadDeviceInfo()
  // Kept as a promise, like `preferencesRead`, because later steps build on it even when the wait
  // below has given up.
  const phoneKnown = phone.then(Utils.init)
  const preferencesRead = SpUtil.open()
  // The steps run side by side, so six silent answers cost about 1000 ms together, not 6000.
  // Loading the home route is the exception: it has no time limit, and its failure ends the start,
  // since there would be nothing to show.
  await Promise.all([
    kRoutes.get('/')?.load?.(),
    attempt('asking for the consent', showPrivacyIfNeeded()),
    attempt('reading the preferences', preferencesRead),
    attempt('asking what phone this is', phoneKnown),
    // The first requests already name phone and user.
    attempt('finding the device id', phone.finally(initDeviceId)),
    attempt('reading the login', AuthenticationBloc.instance.restore()),
    attempt(
      'starting what testers have chosen',
      Promise.all([preferencesRead, phoneKnown]).then(DebuggerEntrance.applyChoices),
    ),
  ])
  // Follows the wait, so that the device id and the login have had their chance to arrive.
  initNetWork()

  reportUncaughtErrors((line) => QLog.e(line, 'main'))
  recordPageShow(LogConstant.homePage, false)
  // `reportError` raises errors that a React boundary caught as global error events, like uncaught
  // ones.
  const root = createRoot(element, { onCaughtError: reportError })
  // A plain `render` only schedules the work; `flushSync` finishes it before the launch monitor
  // and `initApp` run.
  flushSync(() => root.render(<RootPage />))
  new LaunchMonitor().start()
  initApp()
  // `finally` starts the tools even if the phone gave no usable answer.
  unawaited(
    phoneKnown.finally(() => DebuggerEntrance.init(element)),
    'starting the debug tools',
  )
}

/** Milliseconds that the first view waits for an answer of the phone. Later answers count too. */
const firstAnswerTimeout = 1000

/**
 * Never rejects, so one failed step cannot end the `Promise.all` in `start`. A step that takes
 * 1400 ms is logged as failed at 1000 ms but not cancelled, and its result still arrives.
 */
async function attempt(what: string, step: Promise<unknown>): Promise<void> {
  await withTimeout(step, firstAnswerTimeout).catch((error) => QLog.e(`${what} failed: ${error}`))
}
