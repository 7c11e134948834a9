import styles from '#app/pages/home/widget/section_title.module.css'

/** Stands above every section of the home tab. */
export const SectionTitle = ({ title, onMore }: { title: string | null; onMore: () => void }) => (
  <div className={styles.row}>
    <h2 className={styles.title}>{title}</h2>
    <button type="button" className={styles.more} onClick={onMore}>
      更多
      <img src="assets/images/home_title_arrow.png" alt="" width={8} height={8} />
    </button>
  </div>
)
