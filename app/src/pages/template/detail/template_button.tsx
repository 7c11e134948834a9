/** The button that makes a video from a template, with the progress of its download. */

import { useEffect, useState } from 'react'
import type { MvInfo } from '#app/model/mv_info.ts'
import { takeTemplate } from '#app/pages/template/detail/take_template.ts'
import styles from '#app/pages/template/detail/template_button.module.css'
import {
  TemplateResource,
  type TemplateState,
} from '#app/pages/template/detail/template_resource.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import type { Pager } from '#toolkit/pager.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface TemplateButtonProps {
  template: MvInfo
  index: number
  pager: Pager
}

export function TemplateButton({ template, index, pager }: TemplateButtonProps) {
  const { isInFront } = useRoute()
  // Belongs to the template of the first render. The pager gives the button the template's id as
  // its key, so another template gets a new button and a new resource.
  const [resource] = useState(() => new TemplateResource(template))
  // Lets go of the resource when the button goes away, also when the pager settles on another
  // template.
  useEffect(() => () => resource.dispose(), [resource])
  const state = useNotifier(resource.state)

  // On a slow phone, a second tap would open a second picker.
  const [uses] = useState(() => new SingleRun())
  // Asked anew after each wait, so it reads the route and the pager as they are then. For a button
  // with index 2, it turns false as soon as the pager moves, and stays false once it has settled
  // on 3.
  const isStillHere = () => isInFront() && !pager.isMoving && pager.settled.value === index
  const use = () => takeTemplate(resource, index, isStillHere)

  return (
    <button
      type="button"
      className={styles.button}
      data-kind={state.kind}
      style={
        { '--progress': state.kind === 'fetching' ? state.progress : 1 } as React.CSSProperties
      }
      onClick={() => unawaited(uses.run(use), 'using a template')}
    >
      {textFor(state)}
    </button>
  )
}

/**
 * The first two kinds return early, which leaves a state that has `progress`, from 0 to 1.
 */
function textFor(state: TemplateState): string {
  if (state.kind === 'locked') return getString('vela_mv_unlocked_template')
  if (state.kind === 'unlocked') return getString('vela_mv_detail_download_text')
  // Cut off, not rounded: 0.999 reads 99%, so 100% does not appear too early.
  return `${getString('vela_mv_detail_downloading')} ${Math.trunc(state.progress * 100)}%`
}
