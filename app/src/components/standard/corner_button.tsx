import styles from '#app/components/standard/corner_button.module.css'

interface CornerButtonProps {
  /** For those who cannot see the picture. */
  label: string
  image: string
  size?: number
  left?: number
  onTap: () => void
}

/** Leaves a page that has pictures or films up to the top of the screen, and no navigation bar. */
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
