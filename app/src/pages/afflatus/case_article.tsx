/** The figures and the text of a case. */

import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import type { Article, Indicator } from '#app/model/article.ts'
import styles from '#app/pages/afflatus/case_article.module.css'
import { IndustryTag } from '#app/pages/afflatus/industry_tag.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { dateToString } from '#app/utils/string_utils.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

export function CaseArticle({ article }: { article: Article }) {
  // With adminTime null the line below the title shows the source without a date.
  const { title, text, source, adminTime, majorIndustryName, indicators } = article
  return (
    <article className={styles.article}>
      <h2 className={styles.heading}>数据指标</h2>
      <div className={styles.indicators}>
        {drawEach(indicators, (indicator) => (
          <IndicatorCell indicator={indicator} />
        ))}
      </div>
      <h1 className={styles.title}>{title}</h1>
      <p className={styles.source}>
        <IndustryTag industry={majorIndustryName} />
        <span>
          {adminTime !== null && dateToString(adminTime)} {source}
        </span>
      </p>
      <p className={styles.text}>{text}</p>
      <img className={styles.end} src={imgNoX('case_detail_bottom_icon')} alt="" />
    </article>
  )
}

/**
 * A cell can be tapped if it has both an explanation and a title for it; the tap opens them in a
 * dialog. A cell that lacks one of them is plain text.
 */
function IndicatorCell({ indicator }: { indicator: Indicator }) {
  const { label, value, desc, descTitle } = indicator
  // Drawn once for both kinds of cell. Its icon depends on the same two values as the button
  // below, so a change to one condition needs the same change in the other.
  const figure = (
    <>
      <strong>{value}</strong>
      <span>
        {label}
        {desc && descTitle && <img src="assets/images/i.webp" alt="说明" width={13} height={13} />}
      </span>
    </>
  )
  // An empty string counts as missing: desc '' with a descTitle gives a plain cell without the
  // icon. Past this line both are non-empty strings, as the dialog needs them.
  if (!desc || !descTitle) return <div className={styles.indicator}>{figure}</div>
  const explain = () => showAlertDialog({ title: descTitle, content: desc, rightTitle: '我知道了' })
  return (
    <button type="button" className={styles.indicator} onClick={explain}>
      {figure}
    </button>
  )
}
