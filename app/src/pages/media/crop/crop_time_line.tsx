/**
 * The strip of thumbnails of a clip, which a finger moves under a fixed frame. The frame is as long
 * as the slot, and marks the part of the clip that the slot shows.
 */

import { useLayoutEffect, useRef, useState } from 'react'
import type { Clip, CropPlayer } from '#app/pages/media/crop/crop_player.ts'
import styles from '#app/pages/media/crop/crop_time_line.module.css'
import { StripDrag } from '#app/pages/media/crop/strip_drag.ts'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import { clipFrame } from '#app/pages/media/pictures/small_pictures.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { useElementSize } from '#toolkit/use_element_size.ts'

/** Pixels on either side of the frame. */
const side = 67.5
const pictureWidth = 40
const pictureHeight = 48
/** The number of thumbnails that are rendered or removed together while the strip moves. */
const block = 10

interface TimeLineWidgetProps {
  player: CropPlayer
  path: string
  clip: Clip
  /** The duration of the slot, in seconds. */
  slotLength: number
}

export function TimeLineWidget(props: TimeLineWidgetProps) {
  const [measure, size] = useElementSize()
  const frameWidth = (size?.width ?? 0) - 2 * side
  return (
    <div ref={measure} className={styles.timeLine}>
      {frameWidth > 0 && <Strip {...props} scale={frameWidth / props.slotLength} />}
      <div className={styles.frame} />
    </div>
  )
}

interface StripProps extends TimeLineWidgetProps {
  /** Pixels for each second. */
  scale: number
}

function Strip({ player, path, clip, slotLength, scale }: StripProps) {
  const clipLength = clip.duration
  const [drag] = useState(() => new StripDrag(player))
  const strip = useRef<HTMLDivElement>(null)
  const [firstBlock, setFirstBlock] = useState(0)
  const isLonger = clipLength > slotLength

  useLayoutEffect(() => {
    const { scroller } = drag
    scroller.setScale(scale)
    scroller.setLength(Math.max(0, clipLength - slotLength))
    scroller.jumpTo(player.start)
    const onScroll = () => {
      const left = scroller.view.time * scale
      if (strip.current) strip.current.style.translate = `${-left}px`
      setFirstBlock(Math.floor(left / pictureWidth / block) - 1)
    }
    onScroll()
    return scroller.listen(onScroll)
  }, [drag, player, scale, clipLength, slotLength])

  // A clip that is too short is repeated, as it is in the slot.
  const width = Math.max(clipLength, slotLength) * scale
  const first = Math.max(0, firstBlock * block)
  const count = Math.min(4 * block, Math.ceil(width / pictureWidth) - first)
  // The phone makes thumbnails of whole frames, which are then cut off.
  const cover = pt2px(Math.max(pictureWidth / clip.width, pictureHeight / clip.height))
  const frameSize = [Math.ceil(clip.width * cover), Math.ceil(clip.height * cover)] as const
  return (
    <section
      ref={useGestures({ pan: isLonger ? drag : undefined })}
      className={styles.window}
      aria-label="片段"
    >
      <div ref={strip} className={styles.strip} style={{ width }}>
        {Array.from({ length: Math.max(0, count) }, (_, index) => {
          const left = (first + index) * pictureWidth
          const time = Math.round(((left / scale) % clipLength) * 1000)
          return (
            <div key={left} className={styles.picture} style={{ left, width: pictureWidth }}>
              <NativeImage image={clipFrame(path, clip.modifiedAt, time, ...frameSize)} />
            </div>
          )
        })}
      </div>
    </section>
  )
}
