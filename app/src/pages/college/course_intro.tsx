/** The sections that introduce a course or a live lesson. */

import type { ReactNode } from 'react'
import styles from '#app/pages/college/course_intro.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

/**
 * Shared by all sections. Their components take these two props out as a rest object and hand it
 * down to the title unchanged.
 */
interface PartTitleProps {
  /** The number with a blank after it, such as "02 ". */
  partNumber: string
  partLabel: string
}

/**
 * The blank between number and label must come from partNumber, because JSX drops the line break
 * between the span and the text after it.
 */
const CourseIntroPartTitle = ({ partNumber, partLabel }: PartTitleProps) => (
  <h2 className={styles.title}>
    <span>{partNumber}</span>
    {partLabel}
  </h2>
)

interface CommonTextPartProps extends PartTitleProps {
  /**
   * Null and undefined both leave the paragraph empty; the title and the card are still drawn, so
   * the numbering of the sections has no gaps.
   */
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

/**
 * Each missing value leaves its own place empty. The avatar's frame is drawn without a picture, so
 * the name keeps its position beside it.
 */
export const CourseIntroTeacherPart = ({ avatar, name, intro, ...title }: TeacherPartProps) => (
  <Card {...title}>
    <div className={styles.teacher}>
      <span className={styles.avatar}>{avatar && <VyImage src={avatar} />}</span>
      <div>
        <b>{name}</b>
        <p className={styles.text}>{intro}</p>
      </div>
    </div>
  </Card>
)

interface PicPartProps extends PartTitleProps {
  pictures: readonly string[]
}

/**
 * Uses the title directly and not Card, so the pictures get a section style of their own. An empty
 * list leaves the title alone. The pictures load lazily, since a course can have many of them.
 */
export const CourseIntroPicPart = ({ pictures, ...title }: PicPartProps) => (
  <section className={styles.pictures}>
    <CourseIntroPartTitle {...title} />
    {drawEach(pictures, (picture) => (
      <VyImage src={picture} loading="lazy" />
    ))}
  </section>
)

/** The frame around the sections, with a mark at the end. */
export const IntroPage = ({ children }: { children: ReactNode }) => (
  <div className={styles.page}>
    {children}
    <img src={imgNoX('case_detail_bottom_icon')} alt="" width={150} height={24} />
  </div>
)

/**
 * The frame shared by the text and teacher sections; whatever is not children goes to the title.
 */
const Card = ({ children, ...title }: PartTitleProps & { children: ReactNode }) => (
  <section className={styles.card}>
    <CourseIntroPartTitle {...title} />
    {children}
  </section>
)
