/** What the lesson is about and who teaches it. */

import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import {
  CourseIntroCommonTextPart,
  CourseIntroTeacherPart,
} from '#app/pages/college/course_intro.tsx'
import styles from '#app/pages/live/live_intro_tab_page.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

export function LiveIntroTabPage({ intro }: { intro: LiveDetailModel['lessonIntro'] | undefined }) {
  return (
    <div className={styles.page}>
      <CourseIntroTeacherPart
        partNumber="01 "
        partLabel="讲师介绍"
        avatar={intro?.teacherHeadUrl}
        name={intro?.teacherNickName}
        intro={intro?.teacherIntro}
      />
      <CourseIntroCommonTextPart
        partNumber="02 "
        partLabel="课程介绍"
        body={intro?.lessonOutline}
      />
      <CourseIntroCommonTextPart partNumber="03 " partLabel="课程须知" body={intro?.lessonNotice} />
      <img src={imgNoX('case_detail_bottom_icon')} alt="" width={150} height={24} />
    </div>
  )
}
