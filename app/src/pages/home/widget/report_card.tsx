/** A report on creative work: its picture, and where it comes from. A tap opens its web page. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { Article } from '#app/model/article.ts'
import styles from '#app/pages/home/widget/report_card.module.css'
import { goWebPage } from '#app/routers/navigator_util.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'

interface ReportCardProps {
  report: Article
  index: number
  /** The name of a tap in the records. */
  action: string
}

export function ReportCard({ report, index, action }: ReportCardProps) {
  const { title, image, source, detailUrl } = report
  const open = () => {
    Logger.addClickEventLog(action, LoggerParams.getParams({ index, model: report }))
    if (detailUrl) goWebPage(detailUrl, { pageName: LogConstant.articleDetailPage })
  }
  return (
    <button type="button" className={styles.card} onClick={open}>
      <b>{title}</b>
      <span className={styles.picture}>{image && <VyImage src={image} />}</span>
      <span className={styles.foot}>
        <img src={imgNoX('article_tagicon_3')} alt="" width={8} height={8} />
        创意研报
        <span>{source}</span>
      </span>
    </button>
  )
}
