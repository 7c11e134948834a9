import type { ReactNode } from 'react'
import styles from '#toolkit/turned_stage.module.css'

interface TurnedStageProps {
  /** The result of `useLandscape`. */
  isTurned: boolean
  children?: ReactNode
}

/** Fills its parent, and shows the children in landscape even if the host keeps the screen upright. */
export const TurnedStage = ({ isTurned, children }: TurnedStageProps) => (
  <div className={styles.place}>
    <div className={styles.stage} data-turned={isTurned || undefined}>
      {children}
    </div>
  </div>
)
