/**
 * The frame of all pickers: the album, the panel with the picks, and the animation between them.
 */

import { type ReactNode, useEffect, useState } from 'react'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { PhotoPickType, type TabMode } from '#app/pages/media/photo_pick_options.ts'
import { getPhotoPickTabMode } from '#app/pages/media/pick_model.ts'
import { AlbumAnimation } from '#app/pages/photo/album/album_animation.tsx'
import { AlbumSetBar } from '#app/pages/photo/album/album_set_bar.tsx'
import { PhotoPickAlbum } from '#app/pages/photo/album/photo_pick_album.tsx'
import { PhotoPickBloc, type PickerSettings } from '#app/pages/photo/photo_pick_bloc.ts'
import { PickActions } from '#app/pages/photo/pick_actions.ts'
import { Picked } from '#app/pages/photo/picked/picked.tsx'
import styles from '#app/pages/photo/picker_page.module.css'
import { renewPicks } from '#app/pages/photo/renew_picks.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface PickerPageProps {
  settings: PickerSettings
  /**
   * If undefined, the tab follows from the type of the template.
   */
  tabMode: TabMode | undefined
  /** A view above the album. */
  children?: ReactNode
  /** Takes over the picks. The picker stays open until this closes it. */
  onImport: (bloc: PhotoPickBloc) => Promise<void>
}

/**
 * The album, the panel and the animation share one bloc, so a pick made in the album reaches the
 * other two through `bloc.picked`.
 */
export function PickerPage({ settings, tabMode, children, onImport }: PickerPageProps) {
  const { close, isInFront } = useRoute()
  useDarkTop()
  // Made once for the life of the page: settings that change in a later render do not reach it.
  const [bloc] = useState(() => new PhotoPickBloc(settings, isInFront))
  const [actions] = useState(() => new PickActions(bloc, close))
  // The slots of the panel enter their elements here, and the animation looks at the same map. It
  // is changed in place, which causes no render.
  const [cells] = useState(() => new Map<number, HTMLElement>())
  // Shows the loading view, and gives the bar its way to stop the wait; while nothing is awaited,
  // the bar gets undefined.
  const isWaiting = useNotifier(bloc.isWaiting)
  // Kept in state so that taps in different renders go through the same object.
  const [imports] = useState(() => new SingleRun())
  const { pickModel, pickType } = settings
  const type = pickModel?.photoMv?.type

  // Loads when the page opens and again whenever the app comes back to the front, since the user
  // may have edited or added photos in the meantime. The bloc stays the same, so the cleanup
  // belongs to the end of the page.
  useEffect(() => {
    // Neither task waits for the other, so albums that fail to load do not keep the picks from
    // being looked at.
    const load = () => {
      unawaited(bloc.album.loadAlbums(), 'loading the albums')
      unawaited(
        bloc.inTurn(() => renewPicks(bloc.picked)),
        'looking at the picks',
      )
    }
    load()
    const stopListening = appState.listen((state) => {
      if (state === 'resumed') load()
    })
    // Listening ends first, so that no return to the app starts a load on a bloc that is disposed
    // of.
    return () => {
      stopListening()
      bloc.dispose()
    }
  }, [bloc])

  // The check and the import run inside `afterPicks`, so `kept` is read at that point and not at
  // the tap. Picks that were dropped in between no longer count; if none is left, nothing is
  // imported and no message appears.
  async function takeOver() {
    try {
      await bloc.afterPicks(async () => {
        // The phone may have refused all picks, or the user may have taken them back.
        if (isInFront() && bloc.picked.kept.length > 0) await onImport(bloc)
      })
    } catch (error) {
      // Errors of the picks and of the import both end here, so the button can drop the promise.
      // The log gets each of them, the user only hears of it while the page is in front.
      QLog.e(`import: ${error}`, 'Picked')
      if (isInFront()) showQToast(failureText(error, '操作失败，请重试'))
    }
  }

  return (
    <div className={styles.page}>
      <AlbumSetBar
        album={bloc.album}
        isFixed={pickType === PhotoPickType.TEMPLATE_VIDEO && type === 'mv_video'}
        onStopWaiting={isWaiting ? bloc.stopWaiting : undefined}
      >
        {children}
        <PhotoPickAlbum
          bloc={bloc}
          tabMode={tabMode ?? getPhotoPickTabMode(type)}
          onPick={actions.pick}
          onPreview={actions.preview}
        />
        {!bloc.isSingle && (
          <Picked
            bloc={bloc}
            cells={cells}
            onOpen={actions.open}
            onImport={() => void imports.run(takeOver)}
          />
        )}
      </AlbumSetBar>
      <AlbumAnimation picked={bloc.picked} cells={cells} />
      {isWaiting && (
        <div className={styles.waiting}>
          <PMLoadingWidget color="#fff" />
        </div>
      )}
    </div>
  )
}
