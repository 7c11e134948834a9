/** Everything that the server answers itself, in the order in which it is asked. */

import type { AbsAppHandler } from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { PinHandler } from '#packages/q_debug_tools/src/webserver/handlers/pin_handler.ts'

export const makeHandlers = (pin: () => string): readonly AbsAppHandler[] => [new PinHandler(pin)]
