/** The icons of the tab bar: grey lines at rest; drawn and filled in blue when a tab is chosen. */

import { colours, type Picture } from './picture.ts'

interface TabIcon {
  readonly name: string
  /** Closed lines on a field of 24 by 24 with their lengths, in the order in which they appear. */
  readonly outlines: readonly (readonly [path: string, length: number])[]
  /** The detail inside, white once the icon is filled. */
  readonly heart: string
}

const icons: readonly TabIcon[] = [
  {
    name: 'home',
    outlines: [
      [
        'M12 3.9c.5 0 .9.2 1.3.5l5.8 4.9c.6.5.9 1.1.9 1.8v6.4a3 3 0 0 1-3 3H7a3 3 0 0 1-3-3v-6.4c0-.7.3-1.3.9-1.8l5.8-4.9c.4-.3.8-.5 1.3-.5Z',
        56,
      ],
    ],
    heart: 'M9 14.6c1.7 1.7 4.3 1.7 6 0',
  },
  {
    name: 'inspiration',
    outlines: [
      [
        'M9.1 16.6c0-1.2-.6-2.1-1.5-3a6.3 6.3 0 1 1 8.8 0c-.9.9-1.5 1.8-1.5 3 0 .4-.3.7-.7.7H9.8a.7.7 0 0 1-.7-.7Z',
        45,
      ],
      ['M10 20.7h4', 4.2],
    ],
    heart: 'M10 9.8 12 11.8l2-2M12 12v2.4',
  },
  {
    name: 'creation',
    outlines: [
      [
        'M12 3.6h4.2a4.2 4.2 0 0 1 4.2 4.2v8.4a4.2 4.2 0 0 1-4.2 4.2H7.8a4.2 4.2 0 0 1-4.2-4.2V7.8a4.2 4.2 0 0 1 4.2-4.2Z',
        61,
      ],
    ],
    heart: 'M12 8.4v7.2M8.4 12h7.2',
  },
  {
    name: 'analysis',
    outlines: [
      [
        'M3.5 19V14a1.4 1.4 0 0 1 1.4-1.4h.6a1.4 1.4 0 0 1 1.4 1.4V19a1.4 1.4 0 0 1-1.4 1.4h-.6A1.4 1.4 0 0 1 3.5 19Z',
        20,
      ],
      [
        'M10.3 19V5.1a1.4 1.4 0 0 1 1.4-1.4h.6a1.4 1.4 0 0 1 1.4 1.4V19a1.4 1.4 0 0 1-1.4 1.4h-.6A1.4 1.4 0 0 1 10.3 19Z',
        38,
      ],
      [
        'M17.1 19V10a1.4 1.4 0 0 1 1.4-1.4h.6a1.4 1.4 0 0 1 1.4 1.4V19a1.4 1.4 0 0 1-1.4 1.4h-.6A1.4 1.4 0 0 1 17.1 19Z',
        28,
      ],
    ],
    heart: '',
  },
  {
    name: 'me',
    outlines: [
      ['M12 3.6a4.3 4.3 0 1 1 0 8.6 4.3 4.3 0 1 1 0-8.6Z', 27.5],
      [
        'M12 14.9c3.9 0 6.9 1.6 7.9 4 .3.8-.3 1.6-1.2 1.6H5.3c-.9 0-1.5-.8-1.2-1.6 1-2.4 4-4 7.9-4Z',
        39,
      ],
    ],
    heart: 'M10.5 8.6c.9.8 2.1.8 3 0',
  },
]

export const tabs: readonly Picture[] = icons.flatMap((icon) => [
  {
    file: `tab_${icon.name}_icon.png`,
    size: [24, 24],
    drawing: lines(
      colours.muted,
      [...icon.outlines.map(([path]) => path), icon.heart].map((path) => `<path d="${path}"/>`),
    ),
  },
  {
    file: `tab_${icon.name}_icon.gif`,
    size: [24, 24],
    drawing: {
      at: (moment: number) => drawnIn(icon, moment),
      frames: 41,
      duration: 800,
      ground: '#FEFFFF',
    },
  },
])

function lines(colour: string, shapes: readonly string[]) {
  return `<g transform="translate(-12 -12)" fill="none" stroke="${colour}" stroke-width="1.7"
    stroke-linecap="round" stroke-linejoin="round">${shapes.join('')}</g>`
}

/** The outlines run round, then colour rises in them, and the detail jumps in. */
function drawnIn({ outlines, heart }: TabIcon, moment: number) {
  const shapes = outlines.map(([path, length], index) => {
    const run = between(moment, index * 0.12, 0.45 + index * 0.12)
    return `<path d="${path}" stroke-dasharray="${length} 99"
      stroke-dashoffset="${length * (1 - run)}"/>`
  })
  const level = 24 * (1 - between(moment, 0.35, 0.8))
  const jump = between(moment, 0.65, 1)
  const size = jump + 0.35 * Math.sin(jump * Math.PI)
  return `<clipPath id="level"><rect y="${level}" width="24" height="24"/></clipPath>
    ${lines(colours.accent, shapes)}
    <g transform="translate(-12 -12)" clip-path="url(#level)" fill="${colours.accent}"
      >${outlines.map(([path]) => `<path d="${path}"/>`).join('')}</g>
    <g transform="scale(${size})">${lines(colours.white, [`<path d="${heart}"/>`])}</g>`
}

/** How far a movement has come that begins and ends softly at two moments. */
function between(moment: number, start: number, end: number) {
  const part = Math.min(1, Math.max(0, (moment - start) / (end - start)))
  return part * part * (3 - 2 * part)
}
