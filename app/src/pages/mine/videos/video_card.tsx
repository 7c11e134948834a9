/** The frame of all cards of the Mine tab: a cover with its length. */

import type { ReactNode } from 'react'
import styles from '#app/pages/mine/videos/video_card.module.css'
import { VyImage } from '#packages/plumo_image/index.ts'
import { formatMilliseconds } from '#toolkit/format_milliseconds.ts'

interface VideoCardProps {
  /** The accessible name. */
  label: string
  coverUrl: string | null
  /** In milliseconds. */
  duration: number | null
  onTap: () => void
  /** Buttons for the video, and marks on its cover. */
  children?: ReactNode
}

export function VideoCard({ label, coverUrl, duration, onTap, children }: VideoCardProps) {
  return (
    <div className={styles.card}>
      <button type="button" className={styles.cover} aria-label={label} onClick={onTap}>
        {coverUrl && <VyImage src={coverUrl} />}
        <span className={styles.duration}>
          {duration === null ? '' : formatMilliseconds(duration)}
        </span>
      </button>
      {children}
    </div>
  )
}
