import styles from '#app/widgets/qrefresh/qrefresh.module.css'

/** Points to where the list is pulled, and turns when that is far enough. */
export const QRefreshArrow = () => (
  <svg className={styles.arrow} viewBox="-12 -12 24 24" aria-hidden>
    <path d="M0-8V7M-7 0.5 0 7.5 7 0.5" />
  </svg>
)
