/**
 * The bar at the bottom of a crop page: the buttons to cancel and confirm, and a view between them.
 */

import type { ReactNode } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/pages/media/crop/crop_bar.module.css'
import { getString } from '#app/utils/tovi_localizations.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface CropBarProps {
  onDone: () => Promise<void>
  /** Whether there is something to confirm. */
  isReady?: boolean
  children?: ReactNode
}

export function CropBar({ onDone, isReady = true, children }: CropBarProps) {
  const { close } = useRoute()
  return (
    <div className={styles.bar}>
      <PMPressButton height={44} onPressed={close}>
        {getString('vela_mv_cancel')}
      </PMPressButton>
      {children}
      <PMPressButton
        width={60}
        height={30}
        backColor="var(--color-blue)"
        borderRadius={16}
        disable={!isReady}
        onPressed={() => unawaited(onDone(), 'cropping')}
      >
        {getString('vela_text_tail_complete')}
      </PMPressButton>
    </div>
  )
}
