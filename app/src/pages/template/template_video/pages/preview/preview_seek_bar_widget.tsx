/*
 * Shows the position and the length of the preview around a bar for seeking. The player owns both
 * values: a drag goes to the player, and its notifiers bring the new position back here.
 */
import type { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import styles from '#app/pages/template/template_video/pages/preview/preview_seek_bar_widget.module.css'
import { SeekBar } from '#app/widgets/seekbar/seekbar.tsx'
import { formatMilliseconds } from '#toolkit/format_milliseconds.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/** The seek bar of the preview, which stays paused where the finger leaves it. */
export function PreviewSeekBarWidget({ bloc }: { bloc: PreviewBloc }) {
  const duration = useNotifier(bloc.player.duration)
  // Keeps the position within the bar: 5040 of 5000 milliseconds is shown as 5000.
  const position = Math.min(useNotifier(bloc.player.position), duration)
  const shown = formatMilliseconds(position)
  return (
    <div className={styles.bar}>
      <time>{shown}</time>
      <SeekBar
        label="播放进度"
        max={duration}
        value={position}
        valueText={shown}
        onValueChanged={(milliseconds) => {
          // Pausing comes first, so that playback doesn't run on from the new place.
          bloc.pause()
          bloc.player.seekTo(Math.floor(milliseconds))
        }}
        progressHeight={2}
        backgroundColor="rgb(255 255 255 / 25%)"
        progressColor="#fff"
        indicatorRadius={8}
        indicatorColor="var(--color-blue)"
        indicatorBorderColor="#f5f5f5"
      />
      <time>{formatMilliseconds(duration)}</time>
    </div>
  )
}
