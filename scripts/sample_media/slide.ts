/** Lays a slide of a lesson out: its title, its points and the motif of its topic. */

import type { LessonTopic } from '#sample_server/content/lesson_topics.ts'
import { type Advertisement, atRest } from './poster.ts'
import { box, disc, each, group } from './shapes.ts'

interface Slide {
  readonly look: Pick<Advertisement, 'colours' | 'motif'>
  readonly topic: LessonTopic
  readonly page: number
}

const width = 1280
/** Where the motif stands, and how large its ground is. */
const picture = { x: 1045, y: 10, radius: 190 }

/** As the page of a course shows it. */
export const drawSlide = ({ look, topic, page }: Slide): string =>
  draw(690, look, [
    box(0, -345, width, 690, 0, '#FFFFFF'),
    box(0, -345, 20, 690, 0, 'url(#ground)'),
    words(topic.name, 34, look.colours[1], 'x="80" y="-236" font-weight="500"'),
    points(look, topic.slides[page], '#1C2333'),
    words(
      `${page + 1} / ${topic.slides.length}`,
      30,
      '#9AA2B1',
      `x="${width - 60}" y="305" text-anchor="end"`,
    ),
  ])

/** In a film, whose player writes over its ends in white. Not all points are there from the start. */
export const drawFilmedSlide = ({ look, topic, page }: Slide, shownPoints: number): string =>
  draw(720, look, [
    box(0, -360, width, 720, 0, '#151B2B'),
    points(look, topic.slides[page]?.slice(0, 1 + shownPoints), '#FFFFFF'),
  ])

function draw(height: number, { colours: [above, below], motif }: Slide['look'], shapes: string[]) {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"
      viewBox="0 ${-height / 2} ${width} ${height}">
    <linearGradient id="ground" x1="0" y1="0" x2="0.2" y2="1">
      <stop stop-color="${above}"/><stop offset="1" stop-color="${below}"/>
    </linearGradient>
    <clipPath id="round"><circle r="${picture.radius}"/></clipPath>
    ${shapes.join('')}
    ${group(
      `translate(${picture.x} ${picture.y})`,
      `<g clip-path="url(#round)">${disc(0, 0, picture.radius, 'url(#ground)')}
        ${group('scale(0.46)', motif(atRest.film, atRest.scene))}</g>`,
    )}
  </svg>`
}

function points(
  { colours: [above] }: Slide['look'],
  [title = '', ...lines]: readonly string[] = [],
  ink: string,
) {
  return `${words(title, 80, ink, 'x="76" y="-130" font-weight="900"')}
    ${each(lines, (line, index) =>
      group(
        `translate(104 ${-20 + index * 106})`,
        disc(0, 0, 28, above),
        words(`${index + 1}`, 36, '#FFFFFF', 'y="13" text-anchor="middle" font-weight="700"'),
        words(line, 50, ink, 'x="52" y="18" font-weight="500"'),
      ),
    )}`
}

const words = (text: string, size: number, fill: string, rest: string) =>
  `<text font-family="Noto Sans CJK SC" font-size="${size}" fill="${fill}" ${rest}>${text}</text>`
