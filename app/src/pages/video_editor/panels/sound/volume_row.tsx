/*
 * Shows a volume as a slider with a number beside it, and passes changes up without storing them.
 */
import { VideoEditorProgressBar } from '#app/pages/video_editor/panel_parts/video_editor_progress_bar.tsx'
import styles from '#app/pages/video_editor/panels/sound/volume_row.module.css'

interface VolumeRowProps {
  /** A factor: 1 is the volume of the file. */
  readonly volume: number
  readonly onVolume: (volume: number) => void
}

export function VolumeRow({ volume, onVolume }: VolumeRowProps) {
  // Rounded for display only: 0.337 is shown as 34, while the slider still gets 0.337.
  const shown = Math.round(volume * 100)
  return (
    <div className={styles.row}>
      音量
      <div className={styles.slider}>
        <VideoEditorProgressBar
          label="音量"
          height={20}
          barStyle="round"
          progress={volume}
          shown={shown}
          onProgress={onVolume}
        />
      </div>
      <output>{shown}</output>
    </div>
  )
}
