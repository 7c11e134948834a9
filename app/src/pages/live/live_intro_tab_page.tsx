/** The introduction of a live lesson, and its teacher. */

import type { LessonIntro } from '#app/model/lesson_intro.ts'
import {
  CourseIntroCommonTextPart,
  CourseIntroTeacherPart,
  IntroPage,
} from '#app/pages/college/course_intro.tsx'

/**
 * The three parts are drawn even if the intro is missing; each part then receives undefined and
 * has to cope with it. The numbers are fixed texts, so a part that is added or moved means
 * renumbering the others by hand.
 */
export function LiveIntroTabPage({ intro }: { intro: LessonIntro | null | undefined }) {
  return (
    <IntroPage>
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
    </IntroPage>
  )
}
