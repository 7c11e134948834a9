/** The tools that the panel offers, in their groups. */

import type { Load } from '#toolkit/lazy_view.tsx'
import type { Notifier } from '#toolkit/notifier.ts'

interface Tool {
  /** The file name of a picture among those of the debug tools. */
  readonly icon: string
  readonly title: string
  /** Opens in the panel, under the tool's title. Its code is loaded then. */
  readonly page?: Load
  /** Runs in place of opening the page. */
  readonly onTap?: () => void
}

export interface SimpleTool extends Tool {
  /** Asked each time the panel's home is shown. */
  readonly description?: () => string
}

/** A tap beside the switch opens the tool's page; without one it flips the switch, too. */
export interface ToggleTool extends Tool {
  readonly value: Notifier<boolean>
  /** Stores the new state into `value`. */
  readonly onChanged: (isOn: boolean) => void
}

export type ToolItem = SimpleTool | ToggleTool

export interface ToolsGroup {
  readonly title: string
  readonly items: ToolItem[]
}

/** A page that others than a tile can open the panel at. */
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
