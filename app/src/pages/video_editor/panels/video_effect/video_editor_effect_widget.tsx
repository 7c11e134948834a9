/*
 * Shows the effects by category and puts the tapped one into the project at the current time. A
 * tap loads the package first and then edits the project; the pressed button is derived from the
 * project's own effect, not from the tap. The edits are made at once, so confirming just logs the
 * choice and closes the panel. Loading can outlast a choice, the panel or the project, hence the
 * checks between loading and editing.
 */
import { useEffect, useState } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { staticAddress } from '#app/config/static_address.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { editProject, tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  rememberProject,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import type { ResourceFileInfo } from '#app/pages/video_editor/panel_parts/resource_file_info.ts'
import {
  bringEffect,
  hasBeenFetched,
} from '#app/pages/video_editor/panels/video_effect/effect_package.ts'
import styles from '#app/pages/video_editor/panels/video_effect/video_editor_effect_widget.module.css'
import {
  effectCategories,
  readFillingMode,
  type VideoEffectBean,
} from '#app/pages/video_editor/panels/video_effect/video_effect_bean.ts'
import { putVideoEffect } from '#app/pages/video_editor/project/edits/change_video_effects.ts'
import { deleteElement } from '#app/pages/video_editor/project/edits/delete_element.ts'
import { findById } from '#app/pages/video_editor/project/project_element.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'

/**
 * A category without a name keeps an empty title, so that tab and page numbers stay equal to the
 * indexes of `effectCategories`.
 */
const titles = effectCategories.map(({ categoryName }) => categoryName ?? '')

/** The panel for a video effect. Each visit adds one effect at most; another choice replaces it. */
export default function VideoEditorEffectWidget() {
  // Kept for as long as the panel is mounted. Placing and clearing use this same id, which is how
  // a second choice replaces the first instead of adding to it.
  const [id] = useState(getRandomID)
  // Two symbols are never equal, even with the same description, so edits of separate visits can
  // be told apart.
  const [visit] = useState(() => Symbol('a visit to the effect panel'))
  // Undefined as long as the project has no effect with this id; then no named effect is shown as
  // chosen.
  const { name } = useEditorView('VideoEditorEffectWidget', ({ videoState }) => ({
    name: findById(videoState.projectWrapper?.videoEffects ?? [], id)?.name,
  }))
  // One pager serves both the tab bar and the swiped pages, which keeps them in step.
  const [pager] = useState(() => new Pager())
  const index = useNotifier(pager.page)
  // Only the last choice counts, and none after the end of the visit.
  const [choices] = useState(() => new LatestRequest())
  // Beginning a request on unmount makes `isNewest` false for a load that is still running, so it
  // cannot add its effect after the panel has gone.
  useEffect(() => () => void choices.begin(), [choices])
  // The effect being loaded. It is compared by identity, which works because the catalogue is
  // built once.
  const [coming, setComing] = useState<VideoEffectBean>()

  // A pending load is outdated first, or it would put its effect back after the deletion. That
  // load then no longer resets `coming`, so it is done here.
  const clear = () => {
    choices.begin()
    setComing(undefined)
    editProject((project) => deleteElement(project, id), { name: 'deleteVideoEffect', visit })
  }
  const place = async (effect: VideoEffectBean) => {
    // A second tap on an effect that is still loading is ignored, so its download is not started
    // again.
    if (!effect.resInfo || effect === coming) return
    pauseHere()
    // Read before the wait: the effect goes where the preview stood at the tap, however long the
    // download takes.
    const { currentTime } = videoEditorPageState()
    const isNewest = choices.begin()
    const isOpen = rememberProject()
    setComing(effect)
    // If A is tapped and then B, the end of A leaves `coming` alone, so B keeps its loading sign.
    // The sign also goes when loading fails; the error travels on to `tellFailure`.
    const loaded = await load(effect.resInfo).finally(() => isNewest() && setComing(undefined))
    if (!isNewest() || !isOpen()) return
    // Works on the project that it is handed after loading, not on one captured at the tap, so
    // edits made in the meantime are kept.
    const put = (project: VideoProjectWrapper) => {
      const added = { name: effect.name ?? '', ...loaded }
      const changed = putVideoEffect(project, id, currentTime, added)
      // Getting the very same object back means that nothing was placed.
      if (changed === project) showQToast('当前位置无法添加特效')
      return changed
    }
    await changeProject(put, {
      name: 'addVideoEffect',
      undoType: VideoEditorActionType.add,
      visit,
    })
  }
  const confirm = () => {
    // Closing now would unmount the panel and thereby drop the effect that is loading, so the user
    // is asked to wait.
    if (coming) {
      showQToast('特效加载中，请稍后')
      return
    }
    // The project keeps the effect's name but this panel's log needs its catalogue id, so it is
    // looked up by name. Without an effect, empty strings are logged.
    const shown = effectCategories
      .flatMap(({ effects }) => effects ?? [])
      .find((effect) => effect.name === name)
    Logger.addClickEventLog(LogConstant.kActionClickVideoEditVideoEffectSure, {
      special_id: shown?.id ?? '',
      special_type: shown?.name ?? '',
    })
    closePanel(BottomDialogType.VideoEffect)
  }
  // Tapping the chosen effect again removes it. `place` is asynchronous, so its promise goes to
  // `tellFailure`, while `clear` returns at once.
  return (
    <section className={styles.panel} aria-label="特效" data-color-style="Black">
      <div className={styles.bar}>
        <PMPressButton onPressed={clear}>
          <img src={imgNoX('video_editor_effect_clear.webp')} alt="清除特效" />
        </PMPressButton>
        <QTabBar
          className={styles.tabs}
          titles={titles}
          index={index}
          position={pager.position}
          onTap={(tapped) => pager.goTo(tapped)}
          isScrollable
          colorStyle="Black"
          indicatorWidth={4}
          indicatorHeight={4}
        />
        <PMPressButton onPressed={confirm}>
          <img src={imgNoX('video_editor_text_sticker_save_icon')} alt="确定" />
        </PMPressButton>
      </div>
      <div className={styles.content}>
        <SwipePager pager={pager} count={titles.length} neighbours={1}>
          {(page) => (
            <div className={styles.effects}>
              {effectCategories[page]?.effects?.map((effect) => (
                <EffectButton
                  key={effect.id}
                  effect={effect}
                  isChosen={effect.name === name}
                  isComing={effect === coming}
                  onTap={() => (effect.name === name ? clear() : tellFailure(place(effect)))}
                />
              ))}
            </div>
          )}
        </SwipePager>
      </div>
    </section>
  )
}

/**
 * The order matters: the filling mode is read from a file inside the folder that the download
 * yields.
 */
async function load(resource: ResourceFileInfo) {
  const path = await bringEffect(resource)
  return { path, fillingMode: await readFillingMode(path) }
}

interface EffectButtonProps {
  readonly effect: VideoEffectBean
  /**
   * While one effect replaces another, the old one is still chosen and the new one is coming, so
   * two buttons can be marked at once.
   */
  readonly isChosen: boolean
  readonly isComing: boolean
  readonly onTap: () => void
}

/**
 * Whether the package was fetched is read at each render, not held in state. The end of loading
 * renders the panel again, and the download sign disappears then.
 */
const EffectButton = ({ effect, isChosen, isComing, onTap }: EffectButtonProps) => (
  <button type="button" aria-pressed={isChosen} onClick={onTap}>
    <span className={styles.picture}>
      {effect.iconUrl && <VyImage src={staticAddress(effect.iconUrl)} draggable={false} />}
      {effect.resInfo && !hasBeenFetched(effect.resInfo) && (
        <img
          className={styles.sign}
          src={imgNoX('cover_icon_pulldown_white_s_normal@3x.png')}
          alt=""
          draggable={false}
        />
      )}
      {isComing && (
        <span className={styles.coming}>
          <LoadingView />
        </span>
      )}
    </span>
    {effect.name}
  </button>
)
