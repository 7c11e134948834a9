/*
 * Guards the layout of a live lesson's row against large system fonts, by forcing big letters on a
 * rendered row and measuring its texts in a real browser.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { readCourseSummary } from '#app/model/course_summary.ts'
import { LessonRow } from '#app/pages/college/lesson_row.tsx'
import { LiveStateWidget } from '#app/pages/college/live_state_widget.tsx'

test('large letters make a lesson higher, and none of its texts is cut off', () => {
  const lesson = readCourseSummary({ title: '答疑周', teacherNickName: '沈知遥', liveStatus: 2 })
  const place = document.body.appendChild(document.createElement('div'))
  // Rendering synchronously lets the checks below find the elements at once. The style rule needs
  // !important to win over the sizes in the components' own stylesheets.
  flushSync(() =>
    createRoot(place).render(
      <>
        <style>{'span, b { font-size: 24px !important; line-height: 32px !important }'}</style>
        <LessonRow lesson={lesson} subtitle={null} onTap={() => {}}>
          <LiveStateWidget summary={lesson} />
        </LessonRow>
      </>,
    ),
  )
  for (const text of ['答疑周', '沈知遥', '直播', '0观看']) {
    const element = page.getByText(text, { exact: true }).element()
    // The parent is measured too, because a text can have its full height and still be cut off by
    // the box around it.
    const heights = [element, element.parentElement].map((box) => box?.clientHeight)
    // A line is 32 pixels high, and 31 leaves one pixel for rounding. A missing parent becomes
    // NaN, which fails the comparison.
    expect(Math.min(...heights.map(Number)), text).toBeGreaterThanOrEqual(31)
  }
})
