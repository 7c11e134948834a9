/** The user's own pages: portrait, settings, videos, and the product's name. */

import { colours, glyph, type Picture, text } from './picture.ts'

const { accent, faint, ink, white } = colours

export const account: readonly Picture[] = [
  {
    file: 'me_icon_placeholder.png',
    size: [64, 64],
    drawing: `<clipPath id="edge"><circle r="32"/></clipPath>
      <g clip-path="url(#edge)"><circle r="32" fill="#E8EBF0"/>
      <circle cy="-7" r="11.5" fill="#BCC4D0"/>
      <ellipse cy="28" rx="22" ry="18" fill="#BCC4D0"/></g>`,
  },
  {
    file: 'me_icon_next_gray_48px_normal.png',
    size: [9, 24],
    drawing: `<path d="M-2.5-5.5 3 0l-5.5 5.5" fill="none" stroke="${faint}" stroke-width="1.7"
      stroke-linecap="round" stroke-linejoin="round"/>`,
  },
  {
    file: 'me_icon_preference_normal.png',
    size: [24, 24],
    drawing: glyph('sliders-horizontal', { size: 20, colour: accent }),
  },
  {
    file: 'ic_feedback@3x.png',
    size: [32, 32],
    drawing: glyph('message-square-text', { size: 22, colour: ink }),
  },
  {
    file: 'ic_setting.png',
    size: [32, 32],
    drawing: glyph('settings', { size: 22, colour: ink }),
  },
  {
    file: 'my_video_list_more_icon.png',
    size: [32, 32],
    drawing: [-5.5, 0, 5.5].map((x) => `<circle cx="${x}" r="1.6" fill="${white}"/>`).join(''),
  },
  {
    file: 'ic_cancel_small@3x.png',
    size: [24, 24],
    drawing: `<circle r="8.5" fill="#000000" fill-opacity="0.4"/>
      ${glyph('x', { size: 12, colour: white })}`,
  },
  {
    file: 'logo.png',
    size: [89, 89],
    drawing: `<linearGradient id="sky" x1="0.1" y1="0" x2="0.9" y2="1">
        <stop stop-color="#3FC2FF"/><stop offset="0.55" stop-color="${accent}"/>
        <stop offset="1" stop-color="#0054E0"/>
      </linearGradient>
      <rect x="-44.5" y="-44.5" width="89" height="89" rx="20" fill="url(#sky)"/>
      ${plume()}`,
  },
  {
    file: 'ic_splash_text.webp',
    size: [240, 16],
    drawing: `${text('Plumo', { size: 15, weight: 700, colour: ink, at: [-45.5, 0], spacing: 0.4 })}
      <path d="M-7-5V5" stroke="${faint}"/>
      ${text('星桥帧工', { size: 13, colour: ink, at: [35.5, 0], spacing: 4 })}`,
  },
]

/** A feather whose vane holds a play mark. */
function plume() {
  // Both paths start at the same point, -23 27. The coloured shaft has to come second, because
  // later shapes cover earlier ones; it ends at 8 -10, well short of the vane's tip at 25 -27.
  return `<path d="M-23 27C-25 2-12-22 25-27 27-8 21 12 3 18-4 20.3-11 20-15.5 18.500Z"
      fill="${white}"/>
    <path d="M-23 27C-18 14-8 0 8-10" stroke="${accent}" stroke-width="2.6" fill="none"
      stroke-linecap="round"/>`
}
