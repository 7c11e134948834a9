/*
 * Shows sound effects by category, plays the tapped one and adds it to the project on
 * confirmation. One SoundEffectChoice is shared by the panel and its rows: a row starts a choice,
 * the notifier redraws the rows and the panel, and confirming uses the file it has published. The
 * categories and lists come from a separate bloc. Adding happens after the panel has been told to
 * close, so its outcome is shown as a selection or a toast.
 */
import { useEffect, useState } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMProgressWidget } from '#app/components/standard/standard_progress_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { SoundEffect } from '#app/model/sound_effect.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { EditorMusicEffectBloc } from '#app/pages/video_editor/music/editor_music_effect_bloc.ts'
import { kLoadingFailed } from '#app/pages/video_editor/music/texts.ts'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { addSound } from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import { SoundEffectChoice } from '#app/pages/video_editor/panels/sound/sound_effect_choice.ts'
import styles from '#app/pages/video_editor/panels/sound/video_editor_music_effect_widget.module.css'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { appState } from '#packages/page_lifecycle/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/** The panel with the server's sound effects, which can be played and added at the playhead. */
export default function VideoEditorMusicEffectWidget() {
  // Created in the initializer, so that renders keep the same player and the same running choice.
  const [choice] = useState(() => new SoundEffectChoice())
  const chosen = useNotifier(choice.chosen)
  useEffect(() => {
    // Stops what is playing when the app leaves the foreground. An effect that is still loading is
    // covered by choose, which checks the app state before it plays.
    const ignoreState = appState.listen((state) => {
      if (state !== 'resumed') unawaited(choice.player.stop(), 'stopping a sound effect')
    })
    // The listener goes first, so that it cannot call the player once that is disposed.
    return () => {
      ignoreState()
      choice.dispose()
    }
  }, [choice])

  const failure = chosen?.failure
  // Depends on the text alone, so progress and other redraws do not repeat the toast. A new
  // attempt begins with a state without a failure, which lets the same text appear again if it
  // fails once more.
  useEffect(() => {
    if (failure) showQToast(failure)
  }, [failure])

  // Without a file there are three cases: nothing tapped yet asks for a choice, a failed download
  // repeats its reason, and a running one asks for patience. The panel stays open in all three.
  const confirm = () => {
    if (chosen?.file) {
      closePanel(BottomDialogType.Effect)
      // Effect and file are passed as values, so placing them depends neither on the panel nor on
      // its choice, which is disposed when the panel unmounts.
      unawaited(place(chosen.effect, chosen.file), 'adding a sound effect')
    } else if (!chosen) showQToast('请选择音效')
    else showQToast(failure ?? '音效下载中，请稍后')
  }
  return (
    <CommonBottomActionDialog
      height={435}
      bgColor="#292929"
      title="音效"
      leading={
        <PMPressButton onPressed={() => closePanel(BottomDialogType.Effect)}>
          <img
            src={imgNoX('top_icon_close_white_l_normal@3x.png')}
            alt="关闭"
            width={24}
            height={24}
          />
        </PMPressButton>
      }
      onConfirm={confirm}
    >
      <SoundEffects choice={choice} />
    </CommonBottomActionDialog>
  )
}

/**
 * Handles its own errors, because the panel that called it does not wait for it.
 */
async function place(effect: SoundEffect, file: string): Promise<void> {
  try {
    // Read before anything is awaited, so the effect lands where the playhead was on confirmation,
    // even if it moves while the file is copied and the edit runs.
    const { currentTime } = videoEditorPageState()
    const key = await addSound(effect, file, VideoEditorTrackType.MusicEffect, currentTime)
    // Without a key nothing was added. If there was no room, addSound has shown a toast already,
    // so none is needed here.
    if (key) selectElement(key)
  } catch (error) {
    QLog.e(`the sound effect ${effect.name} cannot be added: ${error}`, 'video_editor_page')
    showQToast(failureText(error, kLoadingFailed))
  }
}

function SoundEffects({ choice }: { readonly choice: SoundEffectChoice }) {
  // Belongs to this component, while the choice comes from the panel, which needs it for
  // confirming.
  const [bloc] = useState(() => new EditorMusicEffectBloc())
  const { categories, category, effects } = useNotifier(bloc.library)
  // Loads the categories once after mounting; the bloc then publishes them through its library.
  useEffect(() => unawaited(bloc.getEffectCategoryList(), 'loading sound effects'), [bloc])
  // Silences the player but leaves the choice as it is, so an effect of the category just left can
  // still be confirmed.
  const showCategory = (index: number) => {
    unawaited(choice.player.stop(), 'stopping a sound effect')
    unawaited(bloc.showCategory(index), 'loading sound effects')
  }
  return (
    <div className={styles.columns}>
      {categories.length > 0 && (
        <div className={styles.categories}>
          {drawEach(categories, ({ categoryName }, index) => (
            <button
              type="button"
              aria-current={index === category}
              onClick={() => showCategory(index)}
            >
              {categoryName}
            </button>
          ))}
        </div>
      )}
      <div className={styles.effects} key={category}>
        {effects === 'loading' ? (
          <div className={styles.state}>
            <LoadingView />
          </div>
        ) : effects === 'failed' ? (
          <button
            type="button"
            className={styles.state}
            onClick={() => unawaited(bloc.refreshData(), 'loading sound effects')}
          >
            <img src={imgNoX('icon_reload_48px_normal@3x.png')} alt="" width={16} height={16} />
            请点击重试
          </button>
        ) : effects.length === 0 ? (
          <p className={styles.state}>这个分类还没有音效</p>
        ) : (
          <WindowedList items={effects}>
            {(effect) => <EffectRow effect={effect} choice={choice} />}
          </WindowedList>
        )}
      </div>
    </div>
  )
}

interface EffectRowProps {
  /**
   * Compared with the chosen effect by id, so a row stays marked even if a reloaded list brings a
   * new object for the same effect.
   */
  readonly effect: SoundEffect
  readonly choice: SoundEffectChoice
}

function EffectRow({ effect, choice }: EffectRowProps) {
  const chosen = useNotifier(choice.chosen)
  // The player is shared by the rows, so this is true in each of them while something plays; only
  // together with isChosen does it pick out one row.
  const isPlaying = useNotifier(choice.player.state) === 'PLAYING'
  // Progress takes precedence over the playing icon. It is in percent, while the ring takes a
  // fraction: 45 becomes 0.45. Once the file is there, the new state has no progress and the ring
  // disappears.
  const isChosen = chosen?.effect.id === effect.id
  return (
    <button
      type="button"
      className={styles.effect}
      aria-pressed={isChosen}
      onClick={() => unawaited(choice.choose(effect), 'playing a sound effect')}
    >
      <span className={styles.sign}>
        {isChosen && chosen.progress !== undefined ? (
          <PMProgressWidget
            percent={chosen.progress / 100}
            radius={12}
            lineWidth={2}
            backColor="#666666"
            progressColor="var(--color-blue)"
          />
        ) : isChosen && isPlaying ? (
          <img
            // The key makes a new element: an old one would squeeze its last icon until this has
            // loaded.
            key="playing"
            src={imgNoX('music_effect_gif.gif')}
            alt="正在播放"
            width={24}
            height={12}
          />
        ) : (
          <img
            src={imgNoX('bottom_icon_music_white_m_normal@3x.png')}
            alt=""
            width={24}
            height={24}
          />
        )}
      </span>
      <span className={styles.name}>{effect.name}</span>
      {effect.duration !== null && <span className={styles.duration}>{effect.duration}s</span>}
    </button>
  )
}
