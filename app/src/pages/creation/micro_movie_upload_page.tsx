/** Uploads the picks while the user chooses the number of films. */

import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import { showMineList } from '#app/blocs/mine_tab.ts'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { MicroMovieUpload } from '#app/pages/creation/bloc/micro_movie_upload.ts'
import styles from '#app/pages/creation/micro_movie_upload_page.module.css'
import { FilmCount } from '#app/pages/creation/widget/film_count.tsx'
import { askToLeaveProduction } from '#app/pages/creation/widget/leave_production_dialog.ts'
import { UploadProgress } from '#app/pages/creation/widget/upload_progress.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { checkLogin } from '#app/routers/check_login.ts'
import { checkRight } from '#app/service/account/permission_dialog_util.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import type { Media } from '#proto/gen/media_pb.js'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface MicroMovieUploadPageProps {
  /**
   * The same list serves the first upload and every retry.
   */
  mediaList?: readonly Media[]
  /** The format of the films: 9:16 if true, else 16:9. */
  chooseMaxScale?: boolean
}

const usualCount = 3

export default function MicroMovieUploadPage({
  mediaList = [],
  chooseMaxScale = true,
}: MicroMovieUploadPageProps) {
  const { route, close, isInFront } = useRoute()
  // Creating the object starts the upload, so it sits in an initializer that does not run again on
  // later renders. A retry puts a new object in its place.
  const [upload, setUpload] = useState(() => new MicroMovieUpload(mediaList))
  const [count, setCount] = useState(usualCount)
  // Kept in state so that all renders share it. A second click while an order is running does not
  // start another.
  const [orders] = useState(() => new SingleRun())
  const state = useNotifier(upload.state)
  const { kind } = state

  // Runs when the page goes away, and also for the old upload when a retry replaces it.
  useEffect(() => () => upload.cancel(), [upload])
  // An effect event sees the newest state without being a dependency. The effect below can thus
  // depend on `kind` alone and does not run for each new percentage.
  const tellFailure = useEffectEvent(() => {
    // Stays silent while another page covers this one.
    if (state.kind === 'failed' && isInFront()) showQToast(state.reason)
  })
  useEffect(() => {
    if (kind === 'failed') tellFailure()
  }, [kind])
  // Serves the back guard as well as the back button of the bar. Returning false holds the page
  // open; it closes only if the dialog calls back.
  const leave = useCallback(() => {
    askToLeaveProduction(() => close())
    return false
  }, [close])
  useBackGuard(leave)

  // The checks run from the cheapest to the last: files ready, login, right. The order goes out
  // after all three have passed.
  const produce = async () => {
    if (kind !== 'prepared') return showQToast('素材尚未准备就绪', { position: 'center' })
    if (!(await checkLogin())) return
    if (!checkRight('MAKE_MICRO_FILM')) return
    // `kind` was read before the login, and the upload may have changed since. `produce` checks
    // again and gives null if it is no longer prepared, which ends in the general failure text
    // below.
    const answer = await underLoadingDialog(() => upload.produce(count, chooseMaxScale))
    if (answer?.failure?.isReplyLost) {
      // The order may have reached the server, and a retry would order the same films again.
      const text = '未收到服务器回复，请先到“我的”查看是否已开始合成'
      return showQToast(text, { duration: 5_000, position: 'center' })
    }
    if (!answer || answer.failure) {
      // The server's message is shown only for a refusal. Without one, or with an empty message,
      // `said` is falsy and the general text is used.
      const said = answer?.failure.refusal && answer.failure.message
      return showQToast(said || '合成失败请重试', { position: 'center' })
    }
    // Recorded after the order was accepted, not at the click, so failed attempts leave no such
    // record.
    Logger.addClickEventLog(LogConstant.kActionClickProductMicroFilmEditDoing)
    showQToast('视频在努力渲染中')
    // Opens the list only if the user has not left this page meanwhile.
    if (appNavigator.closeWithPath(route)) showMineList('oneClick')
  }

  // The button is not disabled while files are uploading, only marked as waiting, so a click can
  // explain why nothing is ordered yet.
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductMicroFilmEdit}>
      <QNavigationBar
        title="一键大片智能剪辑"
        backgroundColor="#19191e"
        titleColor="#e0e0e0"
        whiteBackIcon
        onBack={leave}
      >
        <div className={styles.page}>
          <UploadProgress
            media={mediaList}
            upload={upload}
            onRetry={() => setUpload(new MicroMovieUpload(mediaList))}
          />
          <FilmCount count={count} onChanged={setCount} />
          <button
            type="button"
            className={styles.produce}
            data-waiting={kind !== 'prepared' || undefined}
            onClick={() => unawaited(orders.run(produce), 'ordering one-click films')}
          >
            智能剪辑
          </button>
        </div>
      </QNavigationBar>
    </LoggerPageObserver>
  )
}
