/** The register of tools, in groups, which the panel offers. */

import type { Load } from '#toolkit/lazy_view.tsx'
import type { Notifier } from '#toolkit/notifier.ts'

interface Tool {
  /** The file name of the icon, among the pictures of the debug tools. */
  readonly icon: string
  readonly title: string
  /** The page that the tool opens in the panel. Its code is loaded at that time. */
  readonly page?: Load
  /** The title of the page, where it differs from that of the tool. */
  readonly pageTitle?: string
  /** Called instead of opening a page. */
  readonly onTap?: () => void
}

export interface SimpleTool extends Tool {
  /** Returns a text about the tool's state. Called each time the panel's home is shown. */
  readonly description?: () => string
}

/**
 * A tool with a switch. A tap beside the switch opens the tool's page or, if there is none, flips
 * it.
 */
export interface ToggleTool extends Tool {
  readonly value: Notifier<boolean>
  /** Must store the new state into `value`. */
  readonly onChanged: (isOn: boolean) => void
}

export type ToolItem = SimpleTool | ToggleTool

export interface ToolsGroup {
  readonly title: string
  readonly items: ToolItem[]
}

/** A page at which the panel can be opened directly, and not only by its tile. */
export interface ToolPageRoute {
  readonly title: string
  readonly page: Load
}

export class DebuggerRegister {
  static readonly instance = new DebuggerRegister()

  private readonly infoGroup: ToolsGroup = { title: '基本信息', items: [] }
  private readonly kitGroup: ToolsGroup = { title: '常用工具', items: [] }
  private readonly debuggingGroup: ToolsGroup = { title: '联调调试', items: [] }
  private readonly pageRoutes = new Map<string, ToolPageRoute>()

  readonly groups: readonly ToolsGroup[] = [
    this.infoGroup,
    this.kitGroup,
    this.debuggingGroup,
    { title: '其他工具', items: [] },
  ]

  registerItemToInfoGroup(item: ToolItem): void {
    this.infoGroup.items.push(item)
  }

  registerItemToKitGroup(item: ToolItem): void {
    this.kitGroup.items.push(item)
  }

  registerItemToDebuggingGroup(item: ToolItem): void {
    this.debuggingGroup.items.push(item)
  }

  registerPageRoute(name: string, route: ToolPageRoute): void {
    this.pageRoutes.set(name, route)
  }

  getPageRoute(name: string): ToolPageRoute | undefined {
    return this.pageRoutes.get(name)
  }
}
