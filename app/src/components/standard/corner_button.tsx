import styles from '#app/components/standard/corner_button.module.css'

interface CornerButtonProps {
  /** The accessible name. */
  label: string
  image: string
  size?: number
  left?: number
  onTap: () => void
}

/**
 * The back button of a page without a navigation bar, whose content reaches the top of the screen.
 */
export const CornerButton = ({ label, image, size = 32, left = 10, onTap }: CornerButtonProps) => (
  <button
    type="button"
    aria-label={label}
    className={styles.button}
    style={{ left }}
    onClick={() => onTap()}
  >
    <img src={image} alt="" width={size} height={size} />
  </button>
)
