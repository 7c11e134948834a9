/** A case: the film of a successful ad, its figures and an article about it. */

import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { CornerButton } from '#app/components/standard/corner_button.tsx'
import { FailurePage } from '#app/components/standard/failure_page.tsx'
import { useLeavePage } from '#app/components/standard/leave_page.ts'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { Article } from '#app/model/article.ts'
import { CaseArticle } from '#app/pages/afflatus/case_article.tsx'
import styles from '#app/pages/afflatus/case_detail_page.module.css'
import { CaseVideo } from '#app/pages/afflatus/case_video.tsx'
import * as HttpService from '#app/service/network/http_service.ts'
import type { Answer } from '#app/service/network/server_call.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The case itself is drawn from the loaded answer alone. The model given by the caller supplies
 * the id for the request, and the facts for the log until the answer is there.
 */
export default function CaseDetailPage({ model }: { model?: Article }) {
  const [answer, setAnswer] = useState<Answer<Article>>()
  const contentId = model?.contentId ?? undefined
  // Changes with the id, so the effect below loads again for another case but not after an
  // ordinary render. The failure is returned for FailurePage, which calls this as its retry.
  const load = useCallback(async () => {
    // Without an answer the loading view is shown, so a retry first takes the old failure off the
    // screen.
    setAnswer(undefined)
    const answer = await HttpService.requestEffectAdDetailData(contentId)
    setAnswer(answer)
    return answer.failure
  }, [contentId])
  useEffect(() => unawaited(load(), 'loading a case'), [load])

  const leavePage = useLeavePage(undefined)
  const shown = answer?.data ?? model
  return (
    <LoggerPageObserver
      pageName={LogConstant.effectAdsDetailPage}
      params={LoggerParams.getParams({ model: shown })}
    >
      <div className={styles.page}>
        {!answer && <PMPageLoading />}
        {answer?.failure && <FailurePage failure={answer.failure} onRetry={load} />}
        {answer?.data && <Content article={answer.data} />}
        <CornerButton
          label="返回"
          image={imgNoX('case_detail_back_icon')}
          size={30}
          left={8}
          onTap={leavePage}
        />
      </div>
    </LoggerPageObserver>
  )
}

/**
 * The visible height of the film at which the gradient at the top begins to scroll away with it.
 */
const shadeHeight = 100

/**
 * Shade stands beside the scroller, not inside it, and so has to be moved by hand. It must come
 * after the scroller: React sets that ref before it runs Shade's layout effect, which gives up if
 * the ref is empty.
 */
function Content({ article }: { article: Article }) {
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <>
      <div ref={scroller} className={styles.scroller}>
        <CaseVideo video={article.videoInfo} />
        <CaseArticle article={article} />
      </div>
      <Shade scroller={scroller} />
    </>
  )
}

/** The gradient over the film, below the phone's status bar. */
function Shade({ scroller }: { scroller: RefObject<HTMLDivElement | null> }) {
  const shade = useRef<HTMLImageElement>(null)
  const [isOverFilm, setOverFilm] = useState(true)
  useDarkTop(isOverFilm)
  // A layout effect, with one call of onScroll before any scrolling, puts the gradient in place
  // before the first paint.
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const onScroll = () => {
      const { width, insetTop } = phoneScreen.value
      // The film is as wide as the screen and 16/9 of that high. With width 360 and insetTop 24
      // its end is at 664 unscrolled, at 64 after scrolling 600, and held at 0 from 664 on.
      const filmEnd = Math.max(0, (width * 16) / 9 - element.scrollTop + insetTop)
      setOverFilm(filmEnd > insetTop)
      if (!shade.current) return
      // Written straight to the element, so scrolling moves the gradient without a render. An end
      // at 664 gives 0, an end at 64 gives -36px, and -100px is the furthest it goes.
      shade.current.style.translate = `0 ${Math.min(0, filmEnd - shadeHeight)}px`
    }
    onScroll()
    element.addEventListener('scroll', onScroll, { passive: true })
    return () => element.removeEventListener('scroll', onScroll)
  }, [scroller])
  return <img ref={shade} className={styles.shade} src={imgNoX('case_detail_tilebar_bg')} alt="" />
}
