/** A whole clip with a frame that the user drags to the part for the slot. */

import { useLayoutEffect, useRef } from 'react'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import type { CropPlayer } from '#app/pages/media/crop/crop_player.ts'
import type { VideoCrop } from '#app/pages/media/crop/video_crop.ts'
import styles from '#app/pages/media/crop/video_crop_view.module.css'
import { VideoPlayer } from '#packages/tovi_player_plugin/index.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { useElementSize } from '#toolkit/use_element_size.ts'

interface VideoCropViewProps {
  crop: VideoCrop
  player: CropPlayer
}

export function VideoCropView({ crop, player }: VideoCropViewProps) {
  const { clip, controller, still } = useNotifier(player.shown)
  const [measure, view] = useElementSize()
  const frame = useRef<HTMLDivElement>(null)
  const attachGestures = useGestures({ pan: crop })
  // The smaller of the two ratios lets the whole clip fit. A view of 390 × 600 and a clip of 1920
  // × 1080 give min(0.203, 0.556) = 0.203, so the picture is 390 wide and about 219 high. Until
  // both sizes are known there is no scale, and no picture is drawn.
  const scale = view && clip && Math.min(view.width / clip.width, view.height / clip.height)

  // The frame element exists only once clip and scale do, hence the checks. As a layout effect
  // this runs before the browser paints, and it runs again when a resize changes the scale.
  useLayoutEffect(() => {
    if (frame.current && clip && scale) crop.show(frame.current, clip, scale)
  }, [crop, clip, scale])

  return (
    <div ref={measure} className={styles.view}>
      {!clip && <PMLoadingWidget color="#fff" />}
      {clip && scale && (
        <section
          ref={attachGestures}
          className={styles.picture}
          aria-label="画面"
          style={{ width: clip.width * scale, height: clip.height * scale }}
        >
          {still && <img src={still} alt="" />}
          {controller && <VideoPlayer controller={controller} />}
          <div ref={frame} className={styles.frame} />
        </section>
      )}
    </div>
  )
}
