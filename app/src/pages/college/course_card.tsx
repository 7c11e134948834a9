/** A course in a grid: its cover, its teacher, its price and how often it was watched. */

import type { CourseSummary } from '#app/model/course_summary.ts'
import styles from '#app/pages/college/course_card.module.css'
import { img } from '#app/utils/asset_utils.ts'
import { formatPlayNum } from '#app/utils/string_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'

/**
 * Missing figures are filled in, not hidden: a null lesson count reads 共0讲 and null views count as
 * 0. The price test is for truthiness, so both null and 0 read 免费, while 99 reads ¥99.
 */
export function CourseCard({ course, onTap }: { course: CourseSummary; onTap: () => void }) {
  const { coverUrl, title, teacherNickName, lessonCount, realPrice, playTimes } = course
  // The cover's address is also its key, so a changed address mounts a new image and no state of
  // the old one is carried over. Without an address the frame stays, empty.
  return (
    <button type="button" className={styles.card} onClick={onTap}>
      <span className={styles.cover}>{coverUrl && <VyImage key={coverUrl} src={coverUrl} />}</span>
      <span className={styles.body}>
        <b>{title}</b>
        <span className={styles.lessons}>
          <span>{teacherNickName}</span>共{lessonCount ?? 0}讲
        </span>
        <span className={styles.figures}>
          <span className={styles.price}>{realPrice ? `¥${realPrice}` : '免费'}</span>
          <span className={styles.views}>
            <img src={img('ic_views')} alt="播放" width={12} height={12} />
            {formatPlayNum(playTimes ?? 0)}
          </span>
        </span>
      </span>
    </button>
  )
}
