import type { Intervention } from '#packages/q_debug_tools/contract.ts'
import styles from '#packages/q_debug_tools/src/interventions/intervention_list.module.css'
import {
  endIntervention,
  interventions,
} from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

interface InterventionListProps {
  /** One that the page around has a switch of its own for. */
  readonly except?: Intervention['name']
}

/** What acts on the app's requests at the moment, each with the button that ends it. */
export const InterventionList = ({ except }: InterventionListProps) => (
  <ul className={styles.list} aria-label="正在影响应用的请求">
    {useNotifier(interventions)
      .filter(({ name }) => name !== except)
      .map(({ name, title, ending, isBroken }) => (
        <li key={name} data-broken={isBroken || undefined}>
          <span>{title}</span>
          <button type="button" onClick={() => toastFailure(endIntervention(name))}>
            {ending}
          </button>
        </li>
      ))}
  </ul>
)
