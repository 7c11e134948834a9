/**
 * The settings that affect the app's requests now. They are shown above all tools, since they are
 * easily forgotten.
 */

import { get, post } from '#debug_page/connection/calls.ts'
import { listenTo, whenConnected } from '#debug_page/connection/live.ts'
import { useValue, Value } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import styles from '#debug_page/views/interventions.module.css'
import { refreshSettings } from '#debug_page/views/network/captures.ts'
import type { Intervention } from '#packages/q_debug_tools/contract.ts'

const interventions = new Value<readonly Intervention[]>([])

export function followInterventions(): void {
  listenTo('interventions', (data) => {
    interventions.set(data as Intervention[])
    refreshSettings()
  })
  whenConnected(async () => {
    const { list } = await get<{ list: Intervention[] }>('/api/httphook/interventions')
    interventions.set(list)
  })
}

export function Interventions() {
  const all = useValue(interventions)
  if (!all.length) return null
  return (
    <ul
      className={styles.bar}
      aria-label="正在影响应用的请求"
      // The next button moves under the second click of a double click.
      onClickCapture={(event) => event.detail > 1 && event.stopPropagation()}
    >
      {all.map(({ name, title, ending, isBroken }) => (
        <li key={name} data-broken={isBroken}>
          {title}
          <Button onPress={() => post('/api/httphook/interventions/end', { name })}>
            {ending}
          </Button>
        </li>
      ))}
    </ul>
  )
}
