/** Samples of one-click films in full screen, with a button to make one. */

import { useCallback, useState } from 'react'
import { CornerButton } from '#app/components/standard/corner_button.tsx'
import { FailurePage } from '#app/components/standard/failure_page.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { OneClickMovie } from '#app/model/feed_movie.ts'
import styles from '#app/pages/creation/micro_movie_instruction_page.module.css'
import { HomeBloc } from '#app/pages/home/bloc/home_bloc.ts'
import { openMicroMoviePicker } from '#app/routers/photo_pick_pages.ts'
import { serverConfig } from '#app/service/network/server_config.ts'
import { BQVideoPlayerUIController, VideoPlayerWidget } from '#packages/bq_video_player_ui/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Shared with the home tab. This page does not load the samples itself, except when the user
 * retries after a failure.
 */
const home = HomeBloc.instance

/**
 * `defaultIndex` is the sample to open at. It is a wish rather than a promise, as the samples may
 * be fewer than expected.
 */
export default function MicroMovieInstructionPage({ defaultIndex = 0 }) {
  const { close } = useRoute()
  // The home tab loads the samples, perhaps only after this page has opened.
  const samples = useNotifier(home.movieList) ?? []
  // The index is limited to the last sample: with 3 samples, a `defaultIndex` of 5 opens the one
  // at 2. The close button stays in all cases.
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductMicroFilm}>
      <div className={styles.page}>
        {samples.length ? (
          <Samples samples={samples} start={Math.min(defaultIndex, samples.length - 1)} />
        ) : (
          <NoSamples />
        )}
        <CornerButton
          label="关闭"
          image="assets/images/ic_minimovie_material_cancel@3x.png"
          onTap={() => close()}
        />
      </div>
    </LoggerPageObserver>
  )
}

/**
 * Tells apart why there are no samples.
 */
function NoSamples() {
  const { items, failure } = useNotifier(home.sections)
  // The order of the checks matters: sections that have loaded mean that there are simply no
  // samples, even if a failure is set as well.
  if (items) return <PMEmptyPage type="NoContent" />
  // Neither sections nor a failure: the answer is still to come.
  if (!failure) return <PMPageLoading color="#fff" />
  return <FailurePage failure={failure} onRetry={() => home.getData()} />
}

/**
 * Mounted only when there is at least one sample.
 */
function Samples({ samples, start }: { samples: readonly OneClickMovie[]; start: number }) {
  // Made once from the first `start`, so samples that arrive later do not move the user to another
  // page.
  const [pager] = useState(() => new Pager(start))
  const page = useNotifier(pager.page)
  // Called here rather than in the page, so it is not asked for while loading or after a failure.
  useDarkTop()
  const slide = useCallback(
    (index: number) => <Sample sample={samples[index]} index={index} pager={pager} />,
    [samples, pager],
  )

  // Records the start, waits for the picker, then records its closing. If the picker rejects, the
  // second record is skipped and `unawaited` receives the error.
  const pick = async () => {
    Logger.addClickEventLog(LogConstant.kActionClickProductMicroFilmBegin)
    await openMicroMoviePicker(serverConfig.maxNum)
    Logger.addClickEventLog(LogConstant.kActionClickProductMicroFilmUploadClose)
  }
  return (
    <>
      <SwipePager pager={pager} count={samples.length} neighbours={1}>
        {slide}
      </SwipePager>
      <div className={styles.veil} />
      <p className={styles.place}>
        0{page + 1} / 0{samples.length}
      </p>
      <h1 className={styles.name}>{samples[page]?.caseName}</h1>
      <div className={styles.invitation}>
        <img src="assets/images/ios3x_movie_make_3x.png" alt="一键大片" width={160} height={38} />
        <p>上传素材批量生成广告短视频</p>
        <button type="button" onClick={() => unawaited(pick(), 'picking for one-click films')}>
          制作视频
        </button>
      </div>
    </>
  )
}

interface SampleProps {
  /**
   * May be undefined, since looking up an index in the samples can miss. The slide is then left
   * blank.
   */
  sample: OneClickMovie | undefined
  index: number
  pager: Pager
}

/**
 * One slide: the cover, with the film over it while the slide is at rest.
 */
function Sample({ sample, index, pager }: SampleProps) {
  // Compares with `settled` and not with `page`, so a slide that is still moving shows its cover
  // alone. Leaving the slide unmounts the film, and with it the player's controller.
  const isAtRest = useNotifier(pager.settled) === index
  return (
    <div className={styles.sample}>
      {sample?.coverUrl && <VyImage src={sample.coverUrl} />}
      {isAtRest && sample?.videoUrl && <Film sample={sample} index={index} />}
    </div>
  )
}

/** A sample film, which starts from the beginning each time it comes into view. */
function Film({ sample, index }: { sample: OneClickMovie; index: number }) {
  // The initializer runs once per mount, so renders in between keep the same controller and do not
  // restart the film.
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ autoStart: true, loop: true }),
  )
  // The bar at the bottom is built as null, which leaves the film without it.
  return (
    <VideoPlayerWidget
      controller={controller}
      videoInfo={{
        videoId: `mico_instruction_${index}`,
        videoUrl: sample.videoUrl,
        coverUrl: sample.coverUrl,
      }}
      config={{ fit: 'cover', bottomBarBuilder: () => null }}
    />
  )
}
