/** The thinnest lines that the screen can show. */

import styles from '#app/components/standard/standard_divider_widget.module.css'

export const PMHDivider = () => <hr className={styles.horizontal} />

export const PMVDivider = () => <hr className={styles.vertical} aria-orientation="vertical" />
