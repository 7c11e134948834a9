/** Starts the debug tools. */

import { type DebuggedApp, introduceApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import { registerDefault } from '#packages/q_debug_tools/src/default_tools.ts'
import { showHttpFloatBtn } from '#packages/q_debug_tools/src/http/http_float_button.tsx'
import { signChangedRequests } from '#packages/q_debug_tools/src/http/httphook/http_hook.ts'
import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import { followInterventions } from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  ServerEnv,
  type ServerEnvConfig,
} from '#packages/q_debug_tools/src/serverconfig/server_env.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { showDebuggerDialog } from '#packages/q_debug_tools/src/widgets/debug_window.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import type { HttpRequest } from '#platform/http.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** Milliseconds to wait for a phone that does not answer. A later answer is still used. */
const longestWait = 1000

/**
 * Called once; never rejects. When it resolves, requests go to the servers that testers have
 * chosen. `signAnew` renews the signature of requests that testers have changed.
 */
export async function init(
  envConfigs: readonly ServerEnvConfig[],
  signAnew?: (request: HttpRequest) => Promise<HttpRequest>,
): Promise<void> {
  if (signAnew) signChangedRequests(signAnew)
  followInterventions()
  showHttpFloatBtn(() => showDebuggerDialog('http_hook'))
  const steps = [ServerEnv.instance.init(envConfigs), NetworkDebugger.instance.init()]
  const answers = steps.map((step) => withTimeout(step, longestWait))
  for (const step of await Promise.allSettled(answers)) {
    if (step.status === 'rejected') debugPrint(`the debug tools start without: ${step.reason}`)
  }
}

interface StartOptions {
  /** The server with the files of the browser's page. */
  readonly staticContentOrigin: string
  /** Whether the web server starts with the app. If not, testers start it in the panel. */
  readonly startWebServer: boolean
}

/** Called once, when the app's root view is there. The tools start even if the web server fails. */
export function start(app: DebuggedApp, options: StartOptions): void {
  introduceApp(app)
  registerDefault()
  WebServer.instance.staticContentOrigin = options.staticContentOrigin
  if (options.startWebServer) toastFailure(WebServer.instance.start())
}
