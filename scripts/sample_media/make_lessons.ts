/** Makes the slides and films of the recorded lessons, and the covers of all courses and live lessons. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { firstIndustries } from '#sample_server/content/industries.ts'
import {
  lessonTopics,
  slideSeconds,
  type TopicName,
  topicNames,
} from '#sample_server/content/lesson_topics.ts'
import { courses, type Lesson } from '#sample_server/content/lessons.ts'
import { liveLessons } from '#sample_server/content/live_lessons.ts'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { advertisements } from './advertisements.ts'
import { saveFilm } from './ffmpeg.ts'
import { lessonLooks } from './lesson_looks.ts'
import { atRest, drawAdvertisement } from './poster.ts'
import { drawFilmedSlide, drawSlide } from './slide.ts'
import { play, tunes } from './tunes.ts'

/** Expressions that the division into words does not know. */
const wholes = /(短视频|讲完|冷启动|出镜|练习营|写完)/

requireChineseFont()
const samples = new URL('../../assets/sample/', import.meta.url)
const fileOf = (name: string) => fileURLToPath(new URL(name, samples))
for (const folder of ['courses/', 'lessons/']) await mkdir(fileOf(folder), { recursive: true })

for (const course of [...courses, ...liveLessons]) {
  // The fields after the spread replace those of the borrowed look. Having a beginTime is what
  // marks a course as live and changes its button.
  const cover = drawAdvertisement(
    {
      ...lookOf(course),
      headline: inTwoLines(course.title),
      message: `${course.teacher.name}　${course.teacher.position}`,
      button: 'beginTime' in course ? '直播课堂' : '开始学习',
      layout: 'aside',
    },
    atRest,
    'wide',
  )
  await sharp(Buffer.from(cover))
    .resize(640)
    .jpeg({ quality: 80, mozjpeg: true })
    .toFile(fileOf(`courses/course_${course.id}.jpg`))
}

const slideWidth = 960
const film = { size: [960, 540], framesPerSecond: 10 } as const

// The place of a topic in topicNames also picks its tune, starting again from the first when the
// tunes run out.
for (const [index, name] of topicNames.entries()) {
  const topic = lessonTopics[name]
  const look = lessonLooks[name]
  for (const page of topic.slides.keys()) {
    await sharp(Buffer.from(drawSlide({ look, topic, page })))
      .resize(slideWidth)
      .webp({ quality: 80 })
      .toFile(fileOf(`lessons/${name}_${page + 1}.webp`))
  }
  const tune = tunes[index % tunes.length]
  if (!tune) throw new Error('There are no tunes')
  const seconds = topic.slides.length * slideSeconds
  // Rounded up, so that the music lasts at least as long as the slides.
  const beats = Math.ceil((seconds * tune.beatsPerMinute) / 60)
  // Key frames are as far apart as slides are long, so each slide can start on one.
  await saveFilm(fileOf(`lessons/${name}.mp4`), {
    ...film,
    frames: framesOf(name),
    sound: play({ ...tune, beats }, seconds),
    soundKilobits: 32,
    quality: 33,
    secondsPerKeyFrame: slideSeconds,
  })
}

/** The points of a slide come one after the other. */
async function* framesOf(name: TopicName) {
  const topic = lessonTopics[name]
  const steps = 4
  for (const page of topic.slides.keys()) {
    // The film draws a slide four times, with 0, 1, 2 and 3 as the count of shown points, and each
    // drawing stays for a quarter of slideSeconds.
    for (let shownPoints = 0; shownPoints < steps; shownPoints += 1) {
      const drawing = drawFilmedSlide({ look: lessonLooks[name], topic, page }, shownPoints)
      const picture = await sharp(Buffer.from(drawing))
        .resize(...film.size)
        .removeAlpha()
        .raw()
        .toBuffer()
      // With slides of 8 seconds this is 2 × 10 = 20 frames. A fraction would be rounded up by the
      // loop below and make the film longer than its sound, so slideSeconds has to give a whole
      // number here.
      const frames = (slideSeconds / steps) * film.framesPerSecond
      // The same buffer is handed out again and again, so whoever takes the frames must not change
      // it.
      for (let frame = 0; frame < frames; frame += 1) yield picture
    }
  }
}

/**
 * Finds the look of a cover: the advertisement of the industry that the title begins with, or else
 * the look of one of the course's topics. A course without topics of its own chooses among all of
 * them.
 */
function lookOf({ id, title, ...course }: Lesson & { topics?: readonly TopicName[] }) {
  const { topics = topicNames } = course
  const industry = firstIndustries.find(({ name }) => title.startsWith(`${name}行业`))
  // Covers count from 1. Without an industry the index is -1, which finds nothing and leads to the
  // topic's look.
  const advertisement = advertisements[(industry?.cover ?? 0) - 1]
  // The id spreads courses over their topics: with three topics, id 7 gives 11 % 3 = 2, the third.
  // An empty list gives no valid index and ends at 'camera'.
  return advertisement ?? lessonLooks[topics[(id + 4) % topics.length] ?? 'camera']
}

/** Broken at a sign, or else at the end of the word that is nearest to the middle. */
function inTwoLines(title: string): string[] {
  // The sign itself is dropped. A title with two or more signs is not broken here but goes on
  // whole to the steps below.
  const parts = title.split(/[：，]/)
  if (parts.length === 2) return parts
  const whole = title.search(wholes)
  // An expression found at 0 or 1 does not count, as the first line would be empty or a single
  // character; neither does -1, for none found.
  if (whole > 1) return [title.slice(0, whole), title.slice(whole)]
  // Each word's start is also the end of the word before it, so these are the places where a break
  // splits no word.
  const ends = [...new Intl.Segmenter('zh', { granularity: 'word' }).segment(title)].map(
    ({ index }) => index,
  )
  const fromMiddle = (end: number) => Math.abs(end - title.length / 2)
  // For a title of 8 characters with words starting at 0, 2, 5 and 7, the distances from 4 are 4,
  // 2, 1 and 3, so it breaks at 5. Of two equally near places the earlier wins.
  const [middle = 0] = ends.toSorted((one, other) => fromMiddle(one) - fromMiddle(other))
  return [title.slice(0, middle), title.slice(middle)]
}
