import styles from '#host/page/icon.module.css'

/** A drawing in the colour of the text around it. */
export function Icon({ drawing }: { drawing: string }) {
  return <span className={styles.icon} style={{ maskImage: `url("${drawing}")` }} />
}
