/** A successful plan, group, creative or cover, with its figures. */

import type { AnalyseDetailTabTopOptimal } from '#app/model/analyse_model.ts'
import styles from '#app/pages/analyze/detail/row/tab/analyse_detail_tab_item.module.css'
import { VyImage } from '#packages/plumo_image/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

interface AnalyseDetailTabItemProps {
  optimal: AnalyseDetailTabTopOptimal
  /** The label of the id. */
  idTitle: string
  /** Whether it is a cover, which is shown as a picture. */
  isCover: boolean
}

export const AnalyseDetailTabItem = ({
  optimal: { uniqueId, url, mainIndicators, subIndicators },
  idTitle,
  isCover,
}: AnalyseDetailTabItemProps) => (
  <div className={styles.item}>
    {isCover && <span className={styles.cover}>{url && <VyImage src={url} />}</span>}
    <div className={styles.figures}>
      <div className={styles.main}>
        <p>
          <b>{uniqueId}</b>
          {idTitle}
        </p>
        {drawEach(mainIndicators, ({ name, value }) => (
          <p>
            <b>{value}</b>
            {name}
          </p>
        ))}
      </div>
      <dl className={styles.sub}>
        {drawEach(subIndicators, ({ name, value }) => (
          <div>
            <dt>{name}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  </div>
)
