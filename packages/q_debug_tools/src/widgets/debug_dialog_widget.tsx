/** The home of the panel: the web server's switch, and the tools in their groups. */

import { useEffect, useReducer } from 'react'
import { filter } from 'rxjs'
import { InterventionList } from '#packages/q_debug_tools/src/interventions/intervention_list.tsx'
import { DebuggerRegister } from '#packages/q_debug_tools/src/register.ts'
import styles from '#packages/q_debug_tools/src/widgets/debug_dialog_widget.module.css'
import { NavBar } from '#packages/q_debug_tools/src/widgets/nav_bar.tsx'
import { ToolTile } from '#packages/q_debug_tools/src/widgets/tool_tile.tsx'
import { WebServerRow } from '#packages/q_debug_tools/src/widgets/web_server_row.tsx'
import { appStates } from '#platform/app_lifecycle.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

export default function DebugDialogWidget() {
  // Tools may have changed when one of their pages closes, so all tiles render again.
  const { close } = useRoute()
  useRenderOnReturn()
  const groups = DebuggerRegister.instance.groups.filter(({ items }) => items.length > 0)
  return (
    <div className={styles.home}>
      <NavBar title="QDebugTools" onBack={() => close()} />
      <WebServerRow />
      <div className={styles.groups}>
        {groups.map(({ title, items }) => (
          <section key={title}>
            <h2>{title}</h2>
            <div className={styles.tiles}>
              {items.map((item) => (
                <ToolTile key={item.title} item={item} />
              ))}
            </div>
          </section>
        ))}
      </div>
      <InterventionList />
    </div>
  )
}

/** Renders again when the app comes to the front, since the texts of the tiles may be outdated. */
function useRenderOnReturn(): void {
  const [, render] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    const returning = appStates.pipe(filter((state) => state === 'resumed')).subscribe(render)
    return () => returning.unsubscribe()
  }, [])
}
