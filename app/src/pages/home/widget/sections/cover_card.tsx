import type { ReactNode } from 'react'
import styles from '#app/pages/home/widget/sections/cover_card.module.css'
import { VyImage } from '#packages/plumo_image/index.ts'

interface CoverCardProps {
  label: string
  coverUrl: string | null
  onTap: () => void
  /** A view over the lower end of the cover. */
  children?: ReactNode
}

/** A video in a strip of the home tab. */
export const CoverCard = ({ label, coverUrl, onTap, children }: CoverCardProps) => (
  <button type="button" aria-label={label} className={styles.card} onClick={onTap}>
    {coverUrl && <VyImage src={coverUrl} />}
    {children && <span className={styles.name}>{children}</span>}
  </button>
)
