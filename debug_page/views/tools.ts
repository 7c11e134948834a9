/*
 * Holds the debug page's tools as one fixed, ordered table. Each entry ties an address name and a
 * title to an icon and to the component that draws the tool. A new tool needs the import of its
 * view and one more entry here.
 */
import type { ComponentType } from 'react'
import type { IconName } from '#debug_page/parts/icon.tsx'
import { ClipboardView } from '#debug_page/views/clipboard/clipboard_view.tsx'
import { DatabasesView } from '#debug_page/views/databases/databases_view.tsx'
import { DeviceView } from '#debug_page/views/device/device_view.tsx'
import { FilesView } from '#debug_page/views/files/files_view.tsx'
import { LogView } from '#debug_page/views/log/log_view.tsx'
import { NetworkView } from '#debug_page/views/network/network_view.tsx'
import { OpenPagesView } from '#debug_page/views/open_pages/open_pages_view.tsx'
import { PreferencesView } from '#debug_page/views/preferences/preferences_view.tsx'
import { ScreenView } from '#debug_page/views/screen/screen_view.tsx'
import { UiCheckView } from '#debug_page/views/ui_check/ui_check_view.tsx'

interface Tool {
  /** The name in the page's address. */
  readonly name: string
  readonly title: string
  readonly icon: IconName
  /**
   * Typed without props, so a view has to fetch its own data and keep its own state.
   */
  readonly View: ComponentType
}

/**
 * The tuple type demands at least one entry: the first element is a Tool and not possibly
 * undefined, and an empty list does not compile.
 */
export const tools: readonly [Tool, ...Tool[]] = [
  { name: 'network', title: '网络抓包', icon: 'activity', View: NetworkView },
  { name: 'log', title: '日志', icon: 'text', View: LogView },
  { name: 'screen', title: '屏幕', icon: 'screen', View: ScreenView },
  { name: 'ui-check', title: 'UI走查', icon: 'ruler', View: UiCheckView },
  { name: 'open-pages', title: '页面', icon: 'layers', View: OpenPagesView },
  { name: 'files', title: '文件', icon: 'folder', View: FilesView },
  { name: 'databases', title: '数据库', icon: 'database', View: DatabasesView },
  { name: 'preferences', title: '偏好设置', icon: 'settings', View: PreferencesView },
  { name: 'device', title: '应用与设备', icon: 'smartphone', View: DeviceView },
  { name: 'clipboard', title: '剪贴板', icon: 'clipboard', View: ClipboardView },
]
