/** The lessons of a course, and the slides of the current one. */

import { useRef, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { OpenCourse } from '#app/pages/college/bloc/course_detail_event_bloc.ts'
import styles from '#app/pages/college/course_catalogue_page.module.css'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import type { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'

interface CourseCataloguePageProps {
  /**
   * Used for the log entry of a tap; the lessons themselves come from course.
   */
  courseId: ServerId | undefined
  course: OpenCourse
  controller: BQVideoPlayerUIController
  /**
   * Gets the position in detail.lessons, which is also what currentIndex refers to.
   */
  onTap: (lesson: number) => void
}

/**
 * The rest pattern gathers courseId, controller and onTap, which this component passes on to
 * Lessons untouched. It keeps for itself the scrolling and the button that leads back to the top.
 */
export function CourseCataloguePage({ course, ...lessons }: CourseCataloguePageProps) {
  const scroller = useRef<HTMLDivElement>(null)
  const [isFarDown, setIsFarDown] = useState(false)
  return (
    <div className={styles.page}>
      <div
        ref={scroller}
        className={styles.scroller}
        onScroll={({ currentTarget }) => {
          // The button appears from half a screen less 40 pixels: on a screen 800 high, from a
          // scroll position of 360. The handler runs on each scroll event, but React has nothing
          // to redraw while the boolean stays the same.
          setIsFarDown(currentTarget.scrollTop >= phoneScreen.value.height / 2 - 40)
        }}
      >
        <Lessons course={course} {...lessons} />
        <Slides slides={course.currentLesson.pptImages ?? []} />
      </div>
      {isFarDown && (
        <button
          type="button"
          className={styles.toTop}
          aria-label="回到顶部"
          onClick={() => scrollSmoothly(scroller.current, { top: 0 })}
        >
          <img src={img('ic_to_top')} alt="" width={48} height={48} />
        </button>
      )}
    </div>
  )
}

/**
 * Listens to the playing state here and not in the page above, so that starting or pausing the
 * film redraws the lessons without redrawing the slides.
 */
function Lessons({ courseId, course, controller, onTap }: CourseCataloguePageProps) {
  const isPlaying = useNotifier(controller.playingNotifier)
  const { detail, currentIndex } = course
  return (
    <div className={styles.lessons}>
      {drawEach(detail.lessons, ({ name }, index) => {
        // Decides the mark and, together with isPlaying, the icon: the pause icon appears only on
        // the current lesson while its film runs. For the others aria-current is undefined, not
        // false, which leaves the attribute out.
        const isCurrent = index === currentIndex
        return (
          <button
            type="button"
            className={styles.lesson}
            aria-current={isCurrent || undefined}
            onClick={() => {
              // Logs the course's id and not the lesson's. Taps that merely pause or resume the
              // current lesson are recorded as well.
              Logger.addClickEventLog(LogConstant.kActionClickCourseDetail, { course_id: courseId })
              onTap(index)
            }}
          >
            <img
              src={img(isCurrent && isPlaying ? 'ic_vedio_pause' : 'ic_vedio_play')}
              alt=""
              width={20}
              height={20}
            />
            <span>{name}</span>
          </button>
        )
      })}
    </div>
  )
}

/**
 * The count in the header is drawn even at 0, followed by a line of text in place of the slides.
 * Slides load lazily, as they lie below the lessons, and their positions count from 0, so the alt
 * text adds 1.
 */
const Slides = ({ slides }: { slides: readonly string[] }) => (
  <>
    <div className={styles.header}>
      <h2>课程 PPT</h2>
      <span>共{slides.length}页</span>
    </div>
    {slides.length > 0 ? (
      <>
        {drawEach(slides, (slide, index) => (
          <div className={styles.slide}>
            <VyImage src={slide} alt={`第${index + 1}页`} loading="lazy" />
          </div>
        ))}
        <img
          className={styles.end}
          src={imgNoX('case_detail_bottom_icon')}
          alt=""
          width={150}
          height={24}
        />
      </>
    ) : (
      <p className={styles.nothing}>没有PPT内容哦～</p>
    )}
  </>
)
