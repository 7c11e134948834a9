/** The preview page of a video made from a template, with buttons to change and export it. */

import { useEffect, useState } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { PMNavigationBar } from '#app/components/standard/standard_navigation_bar.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { PhotoIconList } from '#app/pages/template/template_video/pages/preview/photo_icon_list.tsx'
import { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import { tryExport } from '#app/pages/template/template_video/pages/preview/preview_export.ts'
import styles from '#app/pages/template/template_video/pages/preview/preview_page.module.css'
import { PreviewPlayerWidget } from '#app/pages/template/template_video/pages/preview/preview_player_widget.tsx'
import { PreviewSeekBarWidget } from '#app/pages/template/template_video/pages/preview/preview_seek_bar_widget.tsx'
import { editTexts } from '#app/pages/template/template_video/pages/preview/text_actions.ts'
import { useStoreConnection } from '#app/redux/store.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export default function PreviewPage({ mvAssetModel }: { mvAssetModel?: MvAssetModel }) {
  // The model is optional only in the type. Without one there is nothing to build the bloc from,
  // so rendering fails here.
  if (!mvAssetModel) throw new Error('There is no template to show')
  const { close } = useRoute()
  // An empty name counts as missing, too: the bar then shows the general title.
  const title = useStoreConnection(({ selectedMvName }) => selectedMvName)
  // Made once for the life of the page; a later `mvAssetModel` would not replace it. The edits
  // live in this bloc, so a new one on each render would lose them.
  const [bloc] = useState(() => new PreviewBloc(mvAssetModel))
  // The engine is first used in `start`, after the page has been mounted. `dispose` is final: once
  // its subscriptions are closed, `show` returns without doing anything.
  useEffect(() => {
    bloc.start()
    return () => bloc.dispose()
  }, [bloc])
  // Playback needs both a loaded preview and a page in front, in whichever order they come: `show`
  // and `comeToFront` each try to start it. Leaving the front pauses the film but keeps the wish
  // to play, so it goes on when the page returns. Being told twice to leave does no harm, since a
  // paused player ignores another pause.
  usePageLifecycle({
    onResume: bloc.comeToFront,
    onPause: bloc.leaveFront,
    onStop: bloc.leaveFront,
  })

  /** Always keeps the page; the sheet closes it if the user confirms. */
  function askBeforeLeaving(): boolean {
    showBottomDialog({
      title: getString('vela_mv_dialog_exit_text'),
      actionTitles: [getString('vela_mv_dialog_exit_confirm')],
      actionTap(index) {
        // Index 0 is the only action, the one that confirms. Any other index leaves the page open.
        if (index !== 0) return
        Logger.addClickEventLog(LogConstant.kActionClickProductPhotoEditClose)
        close()
      },
    })
    return false
  }
  // Covers the ways back that do not use the button in the bar, so that they ask the same
  // question.
  useBackGuard(askBeforeLeaving)

  // The player, the seek bar and the row of photos get the same bloc and meet only in its state: a
  // tap on a photo moves the seek bar, and the playing film moves the selection.
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductPhotoEdit}>
      <div className={styles.page}>
        <PMNavigationBar
          colorStyle="Black"
          transparent
          title={title || getString('vela_mv_preview_title')}
          onBack={askBeforeLeaving}
          rightWidget={
            <PMPressButton
              className={styles.export}
              width={52}
              height={28}
              backColor="var(--color-blue)"
              borderRadius={14}
              onPressed={() => unawaited(tryExport(bloc), 'exporting a template')}
            >
              {getString('vela_all_preview_export_title')}
            </PMPressButton>
          }
        />
        <PreviewPlayerWidget bloc={bloc} />
        <PreviewSeekBarWidget bloc={bloc} />
        <div className={styles.panel}>
          <PhotoIconList bloc={bloc} />
          <PreviewEditorBar bloc={bloc} />
        </div>
      </div>
    </LoggerPageObserver>
  )
}

/** The button for the texts. It is missing if the template has none to edit. */
function PreviewEditorBar({ bloc }: { bloc: PreviewBloc }) {
  // Read through the notifier, so that the button follows later changes of the model. The hook
  // must stand before the early return, as hooks have to run on every render.
  const { editableTexts } = useNotifier(bloc.project.model)
  if (editableTexts.length === 0) return null
  return (
    <PMPressButton
      className={styles.texts}
      width={125}
      height={42}
      backColor="rgb(72 72 72 / 50%)"
      borderRadius={21}
      onPressed={() => unawaited(editTexts(bloc), 'editing the texts of a template')}
    >
      <img src={imgNoX('ic_preview_edit_text')} alt="" />
      {getString('vela_mv_edit_text')}
    </PMPressButton>
  )
}
