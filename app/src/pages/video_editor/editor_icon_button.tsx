import styles from '#app/pages/video_editor/editor_icon_button.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface EditorIconButtonProps {
  readonly icon: string
  readonly label: string
  readonly size: number
  /** Whether a press neither fades the icon nor does anything. */
  readonly isIdle?: boolean
  readonly onPressed: () => void
}

/** An icon on the editor's dark background, with a touch target of 44 pixels. */
export function EditorIconButton({
  icon,
  label,
  size,
  isIdle = false,
  onPressed,
}: EditorIconButtonProps) {
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={label}
      aria-disabled={isIdle}
      onClick={() => !isIdle && onPressed()}
    >
      <img src={imgNoX(icon)} alt="" width={size} height={size} draggable={false} />
    </button>
  )
}
