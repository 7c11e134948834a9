/*
 * Shows the fixed list of categories as pages of cards that can be swiped, with dots below. A tap
 * on a card records the click and opens the page of that category.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { type Classify, moods } from '#app/pages/video_editor/music/classify.ts'
import { ClassifyNames } from '#app/pages/video_editor/music/widget/classify_names.tsx'
import styles from '#app/pages/video_editor/music/widget/top_banner_widget.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { PagerDots } from '#app/widgets/pager_dots.tsx'
import { writeJson } from '#toolkit/json_text.ts'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const kCardsOnPage = 6
/**
 * Rounded up so that a remainder gets its own page: 7 categories would make 2 pages, the second
 * with one card.
 */
const pageCount = Math.ceil(moods.length / kCardsOnPage)

/** A carousel of the categories, with six on each page. */
export function TopBannerWidget() {
  // Shared by the swiped pages and the dots, which is how the two stay on the same page. It is
  // created once, so the position survives a new render.
  const [pager] = useState(() => new Pager())
  return (
    <div className={styles.carousel}>
      <SwipePager pager={pager} count={pageCount}>
        {drawPage}
      </SwipePager>
      <PagerDots className={styles.dots} pager={pager} count={pageCount} />
    </div>
  )
}

/**
 * Page 1 takes the indexes 6 to 11. slice stops at the end of the list, so the last page may hold
 * fewer cards.
 */
const drawPage = (page: number) => (
  <div className={styles.page}>
    {moods.slice(page * kCardsOnPage, (page + 1) * kCardsOnPage).map((classify) => (
      <Card key={classify.id} classify={classify} />
    ))}
  </div>
)

/**
 * The images are not draggable because the browser's own image dragging would otherwise take over
 * a swipe that begins on a card.
 */
const Card = ({ classify }: { readonly classify: Classify }) => (
  <button type="button" className={styles.card} onClick={() => open(classify)}>
    <span className={styles.picture}>
      <img src={classify.coverUrl} alt="" draggable={false} />
      <ClassifyNames {...classify} />
    </span>
    <img className={styles.record} src={imgNoX('music_record_bg')} alt="" draggable={false} />
  </button>
)

/**
 * Within this module the name hides the browser's global open, so the card's click handler calls
 * this function.
 */
function open(classify: Classify): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicSkuType, {
    music_type: classify.name,
  })
  // The category travels as JSON text in the parameters of the route, not as an object.
  const opening = appNavigator.pushNamed('plumo://dock/music/classifyDetail', {
    classify: writeJson(classify),
  })
  unawaited(opening, 'opening a music category')
}
