import type { Intervention } from '#packages/q_debug_tools/contract.ts'
import styles from '#packages/q_debug_tools/src/interventions/intervention_list.module.css'
import {
  endIntervention,
  interventions,
} from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

interface InterventionListProps {
  /** Left out, since the page has a switch of its own for it. */
  readonly except?: Intervention['name']
}

/**
 * The settings that affect the app's requests now, each with a button to switch it off. The list
 * stands below the tools, so that they stay in their places when it grows.
 */
export function InterventionList({ except }: InterventionListProps) {
  const shown = useNotifier(interventions).filter(({ name }) => name !== except)
  return (
    <ul className={styles.list} aria-label="正在影响应用的请求">
      {shown.map(({ name, title, ending, isBroken }) => (
        <li key={name} data-broken={isBroken || undefined}>
          <span>{title}</span>
          <button type="button" onClick={() => toastFailure(endIntervention(name))}>
            {ending}
          </button>
        </li>
      ))}
    </ul>
  )
}
