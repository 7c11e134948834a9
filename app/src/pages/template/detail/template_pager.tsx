/** Templates side by side. The middle one plays, and the button below makes a video from it. */

import { useCallback, useEffect, useState } from 'react'
import type { MvInfo } from '#app/model/mv_info.ts'
import { TemplateButton } from '#app/pages/template/detail/template_button.tsx'
import { TemplateCard } from '#app/pages/template/detail/template_card.tsx'
import styles from '#app/pages/template/detail/template_pager.module.css'
import { reportTemplate } from '#app/pages/template/detail/template_reports.ts'
import { TemplateTitle } from '#app/pages/template/detail/template_title.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { Pager } from '#toolkit/pager.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'

interface TemplatePagerProps {
  templates: readonly MvInfo[]
  start: number
}

export function TemplatePager({ templates, start }: TemplatePagerProps) {
  // Keeps the start within the list: with five templates, 7 becomes 4 and -1 becomes 0. An empty
  // list gives 0 as well, where no template is found and neither title nor button appears.
  const [pager] = useState(() => new Pager(Math.max(0, Math.min(start, templates.length - 1))))
  // The title goes by `page`, while the button and the film go by `settled`, so they wait until
  // the pager rests.
  const page = useNotifier(pager.page)
  const settled = useNotifier(pager.settled)
  // A width of 219 makes a card 390 high, a strip of 420 and pages of 259.
  const width = cardWidth(useNotifier(phoneScreen))
  const inSight = templates[page]
  const atRest = templates[settled]

  // Reports the template that the page opens with, with an empty `from`, and then each one the
  // user slides to. A new list of templates starts this over.
  useEffect(() => {
    const report = (index: number, from: 'slide' | '') => {
      // Undefined if the list is empty; then there is nothing to report.
      const template = templates[index]
      if (template) reportTemplate('mv_list_detail_click', template, { from })
    }
    report(pager.settled.value, '')
    return pager.settled.listen((index) => report(index, 'slide'))
  }, [pager, templates])

  // Stays the same function while `page` and `settled` change, so that a swipe alone does not hand
  // the pager new content.
  const card = useCallback(
    (index: number) => {
      const template = templates[index]
      return (
        template && <TemplateCard template={template} index={index} pager={pager} width={width} />
      )
    },
    [templates, pager, width],
  )
  return (
    <div className={styles.pager}>
      <div className={styles.title}>
        {inSight && <TemplateTitle key={page} template={inSight} />}
      </div>
      <div className={styles.cards} style={{ height: width / cardShape + 30 }}>
        <SwipePager
          pager={pager}
          count={templates.length}
          pageWidth={width + 40}
          neighbours={2}
          takesFocus
        >
          {card}
        </SwipePager>
      </div>
      {atRest && <TemplateButton key={atRest.id} template={atRest} index={settled} pager={pager} />}
    </div>
  )
}

/** The aspect ratio, width to height. */
const cardShape = 219 / 390

/** The width of a card. It grows with the aspect ratio of the phone. */
function cardWidth({ width, height }: { width: number; height: number }): number {
  // A phone of 360 by 800 has 2.22 and gets 250, one of 360 by 640 has 1.78 and gets 219, and a
  // screen of 768 by 1024 has 1.33 and gets 200.
  const slimness = height / width
  // The slimmest shape has to be asked for first, as it would also pass the check for 16 to 9.
  if (slimness >= 18 / 9) return 250
  return slimness >= 16 / 9 ? 219 : 200
}
