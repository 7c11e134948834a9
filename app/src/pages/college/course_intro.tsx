/** The sections in which courses and live lessons introduce themselves. */

import type { ReactNode } from 'react'
import styles from '#app/pages/college/course_intro.module.css'
import { VyImage } from '#packages/plumo_image/index.ts'

interface PartTitleProps {
  /** With a blank behind it, such as "02 ". */
  partNumber: string
  partLabel: string
}

export const CourseIntroPartTitle = ({ partNumber, partLabel }: PartTitleProps) => (
  <h2 className={styles.title}>
    <span>{partNumber}</span>
    {partLabel}
  </h2>
)

interface CommonTextPartProps extends PartTitleProps {
  body: string | null | undefined
}

export const CourseIntroCommonTextPart = ({ body, ...title }: CommonTextPartProps) => (
  <Card {...title}>
    <p className={styles.text}>{body}</p>
  </Card>
)

interface TeacherPartProps extends PartTitleProps {
  avatar: string | null | undefined
  name: string | null | undefined
  intro: string | null | undefined
}

export const CourseIntroTeacherPart = ({ avatar, name, intro, ...title }: TeacherPartProps) => (
  <Card {...title}>
    <div className={styles.teacher}>
      <span className={styles.avatar}>{avatar && <VyImage key={avatar} src={avatar} />}</span>
      <div>
        <b>{name}</b>
        <p className={styles.text}>{intro}</p>
      </div>
    </div>
  </Card>
)

const Card = ({ children, ...title }: PartTitleProps & { children: ReactNode }) => (
  <section className={styles.card}>
    <CourseIntroPartTitle {...title} />
    {children}
  </section>
)
