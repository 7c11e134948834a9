/*
 * Lets the user set the volume of one sound, under a title and with a log event that depend on its
 * type. The selected sound is read from the store and handed to an inner component, which is
 * remounted for each sound. A move of the slider goes two ways: to the project as an edit, and
 * into `useChoice`, which shows the new value until the edit is done. Confirming just logs and
 * closes, since the edits have been asked for by then.
 */
import { useEffect, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { useChoice } from '#app/pages/video_editor/panel_parts/use_choice.ts'
import { updateMusicVolume } from '#app/pages/video_editor/panels/sound/sound_actions.ts'
import styles from '#app/pages/video_editor/panels/sound/video_editor_music_volume_widget.module.css'
import { VolumeRow } from '#app/pages/video_editor/panels/sound/volume_row.tsx'
import { assetIdOf, findById } from '#app/pages/video_editor/project/project_element.ts'
import { checkKeyId } from '#app/pages/video_editor/project/track_display_key.ts'
import type { AppState } from '#app/redux/state/app_state.ts'
import type { PMVideoAudioAssetModel } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The panel for the volume of the selected sound. It closes when the sound is deleted. */
export default function VideoEditorMusicVolumeWidget() {
  const selected = useEditorView('VideoEditorMusicVolumeWidget', selectedSound)
  useEffect(() => {
    if (!selected) closePanel()
  }, [selected])
  const [sound, setSound] = useState(selected)
  // Follows the selection but skips `undefined`, so a sound that is gone stays on screen while the
  // panel is still mounted. Setting state during rendering makes React start over before the
  // children are rendered with the old sound.
  if (selected && selected !== sound) setSound(selected)
  return sound && <SoundVolume key={sound.audioId} sound={sound} />
}

const selectedSound = ({ videoState, videoPageState }: AppState) =>
  findById(videoState.projectWrapper?.audioAssets ?? [], checkKeyId(videoPageState.selectedKey))

const music = {
  title: '音乐音量',
  log: LogConstant.kActionClickVideoEditMusicSures,
  parameter: 'volume',
}
const soundEffect = {
  title: '音效音量',
  log: LogConstant.kActionClickVideoEditVolumeSure,
  parameter: 'volume',
}
const recording = {
  title: '录音音量',
  log: LogConstant.kActionClickRecordVolumeConfirm,
  parameter: 'volume_status',
}
/** The names of the kinds, by the types of sounds. */
const kinds = new Map([
  [2, soundEffect],
  [3, recording],
])

function SoundVolume({ sound }: { readonly sound: PMVideoAudioAssetModel }) {
  // Types other than 2 and 3 count as music.
  const { title, log, parameter } = kinds.get(sound.type) ?? music
  const [volume, choose] = useChoice(sound.volume)
  // Stays at the volume from the mount, as `useState` ignores its argument on later renders.
  const [volumeBefore] = useState(sound.volume)
  // One symbol per mount, carried by each edit from this slider.
  const [visit] = useState(() => Symbol('a visit to the volume of a sound'))
  return (
    <CommonBottomActionDialog
      height={136}
      addBottomInset
      title={title}
      onConfirm={() => {
        Logger.addClickEventLog(log, { [parameter]: volumeBefore })
        closePanel()
      }}
    >
      <div className={styles.content}>
        <VolumeRow
          volume={volume}
          onVolume={(volumeValue) => {
            // The edit has to be asked for before `choose`, which calls `editsDone()` at once and
            // waits for that promise.
            updateMusicVolume({ assetId: assetIdOf(sound), volumeValue }, visit)
            unawaited(choose(volumeValue), 'changing a volume')
          }}
        />
      </div>
    </CommonBottomActionDialog>
  )
}
