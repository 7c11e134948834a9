import type { LessonIntro } from '#app/model/lesson_intro.ts'
import {
  CourseIntroCommonTextPart,
  CourseIntroPicPart,
  CourseIntroTeacherPart,
  IntroPage,
} from '#app/pages/college/course_intro.tsx'

/** The introduction of a course, and its teacher. */
export const CourseDescPage = ({ intro }: { intro: LessonIntro | null }) => (
  <IntroPage>
    <CourseIntroTeacherPart
      partNumber="01 "
      partLabel="讲师介绍"
      avatar={intro?.teacherHeadUrl}
      name={intro?.teacherNickName}
      intro={intro?.teacherIntro}
    />
    <CourseIntroCommonTextPart partNumber="02 " partLabel="课程简介" body={intro?.lessonOutline} />
    <CourseIntroPicPart partNumber="03 " partLabel="课程截图" pictures={intro?.lessonPics ?? []} />
    <CourseIntroCommonTextPart partNumber="04 " partLabel="课程须知" body={intro?.lessonNotice} />
  </IntroPage>
)
