/** The pages of the panel. They have a navigator of their own, separate from the app's pages. */

import type { ReactNode } from 'react'
import { NavBar } from '#packages/q_debug_tools/src/widgets/nav_bar.tsx'
import styles from '#packages/q_debug_tools/src/widgets/tool_page.module.css'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export const panelNavigator = new Navigator()

/** Opens a page in the panel. The content fills it, and must scroll by itself. */
export function showToolPage(title: string, content: ReactNode): void {
  const view = <ToolPage title={title}>{content}</ToolPage>
  unawaited(panelNavigator.push({ name: title, view }), `opening ${title}`)
}

function ToolPage({ title, children }: { title: string; children: ReactNode }) {
  const { close } = useRoute()
  return (
    <div className={styles.page}>
      <NavBar title={title} onBack={() => close()} />
      <div className={styles.content}>{children}</div>
    </div>
  )
}
