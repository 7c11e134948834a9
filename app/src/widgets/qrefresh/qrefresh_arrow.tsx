import styles from '#app/widgets/qrefresh/qrefresh.module.css'

/** An arrow in the direction of the pull. It turns round when the pull is long enough. */
export const QRefreshArrow = () => (
  <svg className={styles.arrow} viewBox="-12 -12 24 24" aria-hidden>
    <path d="M0-8V7M-7 0.5 0 7.5 7 0.5" />
  </svg>
)
