/** The export page of the editor and of templates: makes the film and shows the progress. */

import { useEffect, useState } from 'react'
import { showMineList } from '#app/blocs/mine_tab.ts'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { ExportPageType } from '#app/model/export_page_type.ts'
import styles from '#app/pages/video_editor/export/page_mv_export.module.css'
import { RectProgress } from '#app/pages/video_editor/export/rect_progress_widget.tsx'
import {
  type ExportState,
  VideoExport,
  type VideoExportSettings,
} from '#app/pages/video_editor/export/video_export.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { usePictureAddress } from '#toolkit/use_picture_address.ts'

interface ExportPageProps extends Partial<VideoExportSettings> {
  /** The encoded cover. */
  readonly coverImage?: Uint8Array | undefined
  /**
   * Only the ratio is used: 1080 by 1920 gives the same box as the default of 9 by 16.
   */
  readonly coverSize?: { readonly width: number; readonly height: number }
}

/**
 * Splits off the case without a project before any hook runs, so that ProjectExport can create its
 * VideoExport unconditionally from a project that is there.
 */
export default function ExportPage({ projectWrapper, ...props }: ExportPageProps) {
  if (projectWrapper) return <ProjectExport projectWrapper={projectWrapper} {...props} />
  return (
    <QNavigationBar title="导出视频">
      <PMEmptyPage type="NoVideo" />
    </QNavigationBar>
  )
}

function ProjectExport({
  coverImage,
  coverSize = { width: 9, height: 16 },
  type = ExportPageType.VideoEditor,
  sessionID = '',
  projectWrapper,
  deleteDraft,
}: ExportPageProps & Pick<VideoExportSettings, 'projectWrapper'>) {
  // The initializer runs for the first render and the object is kept for the life of the
  // component. Props that change later do not reach the export.
  const [video] = useState(() => new VideoExport({ type, sessionID, projectWrapper, deleteDraft }))
  // Ties the export to the time the page is mounted. The video is the only dependency and stays
  // the same object, so a new render does not start the export again.
  useEffect(() => {
    video.start()
    return () => video.dispose()
  }, [video])
  const state = useNotifier(video.state)
  const { close } = useRoute()
  useDarkTop()
  const cover = usePictureAddress(coverImage)

  /**
   * Goes back to the project, until the film is finished: then the pages below close, too, since the
   * project may be deleted.
   */
  function leave(): boolean {
    // Reads the notifier and not the rendered state, so that a film finished since the last render
    // is treated as finished.
    const isFinished = video.state.value.stage === 'finished'
    if (isFinished) appNavigator.popUntil(({ name }) => name === '/')
    else video.cancel()
    // True lets the caller close this page. After popUntil the page is gone already, and a further
    // close could take away the page below, hence false.
    return !isFinished
  }
  // Going back runs the same function as the close button, so that both cancel an unfinished
  // export.
  useBackGuard(leave)

  function finish() {
    appNavigator.popUntil(({ name }) => name === '/')
    showMineList(type === ExportPageType.MV ? 'fromTemplates' : 'edited')
  }

  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductVideoEditDone}>
      <div className={styles.page}>
        {cover && <img className={styles.backdrop} src={cover} alt="" />}
        <header className={styles.bar}>
          {state.stage === 'finished' ? (
            <button type="button" className={styles.finish} onClick={finish}>
              {getString('vela_text_tail_complete')}
            </button>
          ) : (
            <button type="button" aria-label="关闭" onClick={() => leave() && close()}>
              <img src={img('btn_close_normal')} alt="" />
            </button>
          )}
        </header>
        <div className={styles.content}>
          <div
            className={styles.cover}
            style={{ aspectRatio: `${coverSize.width} / ${coverSize.height}` }}
          >
            {cover && <img src={cover} alt="" />}
            <CoverLayer state={state} onRetry={() => video.retry()} />
          </div>
          <Tips state={state} onSave={() => void video.saveToAlbum()} />
        </div>
      </div>
    </LoggerPageObserver>
  )
}

interface CoverLayerProps {
  readonly state: ExportState
  readonly onRetry: () => void
}

function CoverLayer({ state, onRetry }: CoverLayerProps) {
  if (state.stage === 'finished') {
    // The path is read at rendering. When saving to the album changes it, the new state renders a
    // button that plays the new file.
    const play = () => appNavigator.pushNamed('plumo://dock/playVideo', { url: state.path })
    return (
      <button
        type="button"
        className={styles.play}
        aria-label="播放"
        onClick={() => unawaited(play(), 'playing the film')}
      >
        <img src={imgNoX('ic_mv_play')} alt="" />
      </button>
    )
  }
  if (state.stage === 'failed') {
    // Without a remedy there is nothing to tap, and Tips shows the bare reason, since the text for
    // this remedy is empty.
    if (state.remedy === 'none') return null
    return (
      <button type="button" className={styles.retry} onClick={onRetry}>
        <img src={imgNoX('export_net_error_refresh')} alt="" />
        点击重试
      </button>
    )
  }
  return <RectProgress value={progressOf(state)} />
}

/**
 * The keys are the values of remedy in a failed state. A text that speaks of tapping the picture
 * needs the retry button, which CoverLayer shows for the same remedies.
 */
const remedies = {
  network: '请检查网络并点击图片重试',
  retry: '请点击图片重试',
  none: '',
}

interface TipsProps {
  readonly state: ExportState
  readonly onSave: () => void
}

function Tips({ state, onSave }: TipsProps) {
  if (state.stage === 'finished') {
    if (state.isInAlbum) return <div className={styles.tips}>已保存到相册</div>
    // The field has three values: true is saved, undefined is still being saved or looked for, and
    // false leads on to the button below. A plain test for falsehood would offer the button during
    // the saving.
    if (state.isInAlbum === undefined) return <div className={styles.tips}>正在保存到相册</div>
    return (
      <div className={styles.tips}>
        未保存到相册
        <PMPressButton
          width={120}
          height={36}
          borderRadius={18}
          backColor="var(--color-blue)"
          onPressed={onSave}
        >
          保存到相册
        </PMPressButton>
      </div>
    )
  }
  if (state.stage === 'failed') {
    return (
      <div className={styles.tips} role="alert">
        <strong>{state.reason}</strong>
        {remedies[state.remedy]}
      </div>
    )
  }
  return (
    <div className={styles.tips}>
      <strong>
        进度 <span>{Math.round(100 * progressOf(state))}%</span>
      </strong>
      请不要关闭页面，正在为您保存视频
    </div>
  )
}

/**
 * A stage that carries no progress counts as complete. An exporting state with 0.304 fills that
 * part of the border and reads 30% in the tips.
 */
const progressOf = (state: ExportState) => (state.stage === 'exporting' ? state.progress : 1)
