/*
 * Draws a pill-shaped button with an icon and a translated label, and starts the caller's
 * replacement when pressed.
 */
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/pages/media/crop/replace_button.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface ReplaceButtonProps {
  /**
   * The button does not wait for the promise; it is handed to `unawaited` under the name
   * 'replacing'.
   */
  onPressed: () => Promise<void>
  /**
   * Added to the button's own class, for example to place it on the page.
   */
  className?: string | undefined
}

/** The button with which the user replaces the photo or clip of a slot. */
export function ReplaceButton({ onPressed, className = '' }: ReplaceButtonProps) {
  return (
    <PMPressButton
      className={`${styles.button} ${className}`}
      width={120}
      height={40}
      borderRadius={20}
      onPressed={() => unawaited(onPressed(), 'replacing')}
    >
      <img src={imgNoX('icon_replace')} alt="" />
      {getString('vela_mv_crop_replace')}
    </PMPressButton>
  )
}
