/** The list of all handlers, in the order in which the server asks them. */

import type { AbsAppHandler } from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { AppInfoHandler } from '#packages/q_debug_tools/src/webserver/handlers/app_info_handler.ts'
import { ClipBoardHandler } from '#packages/q_debug_tools/src/webserver/handlers/clip_board_handler.ts'
import { DbViewHandler } from '#packages/q_debug_tools/src/webserver/handlers/db_view_handler.ts'
import { DeviceInfoHandler } from '#packages/q_debug_tools/src/webserver/handlers/device_info_handler.ts'
import { FileHandler } from '#packages/q_debug_tools/src/webserver/handlers/file_handler.ts'
import { HttpHookHandler } from '#packages/q_debug_tools/src/webserver/handlers/http_hook_handler.ts'
import { LogWatcherHandler } from '#packages/q_debug_tools/src/webserver/handlers/log_watcher_handler.ts'
import { NavigatorHandler } from '#packages/q_debug_tools/src/webserver/handlers/navigator_handler.ts'
import { PinHandler } from '#packages/q_debug_tools/src/webserver/handlers/pin_handler.ts'
import { ScreenRecorderHandler } from '#packages/q_debug_tools/src/webserver/handlers/screen_recorder_handler.ts'
import { SharedPreferencesHandler } from '#packages/q_debug_tools/src/webserver/handlers/shared_preferences_handler.ts'
import { UiCheckHandler } from '#packages/q_debug_tools/src/webserver/handlers/ui_check_handler.ts'
import type { PhoneIdentity } from '#packages/q_debug_tools/src/webserver/phone_identity.ts'
import type { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'

export const makeHandlers = (
  pinCheck: PinCheck,
  token: string,
  phone: PhoneIdentity,
): readonly AbsAppHandler[] => [
  new SharedPreferencesHandler(),
  new FileHandler(),
  new AppInfoHandler(),
  new DeviceInfoHandler(),
  new LogWatcherHandler(),
  new DbViewHandler(),
  new ScreenRecorderHandler(),
  new UiCheckHandler(token),
  new ClipBoardHandler(),
  new HttpHookHandler(),
  new NavigatorHandler(),
  new PinHandler(pinCheck, phone),
]
