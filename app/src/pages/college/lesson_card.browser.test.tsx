/*
 * Renders two live cards in a real browser, one without a cover address and one whose address
 * leads nowhere, and compares their heights.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { readCourseSummary } from '#app/model/course_summary.ts'
import { LiveCard } from '#app/pages/college/lesson_card.tsx'

test('a card keeps its height when the cover is missing', async () => {
  const show = (coverUrl: string | null) => {
    const place = document.body.appendChild(document.createElement('div'))
    const lesson = readCourseSummary({ title: '答疑周', coverUrl })
    flushSync(() => createRoot(place).render(<LiveCard lesson={lesson} onTap={() => {}} />))
    return place
  }
  const plain = show(null)
  const missing = show('/missing.jpg')
  // Waits until the failed picture has been replaced by one a single pixel wide; measuring earlier
  // would miss the state under test.
  await expect.poll(() => missing.querySelector('img')?.naturalWidth).toBe(1)
  expect(missing.clientHeight).toBe(plain.clientHeight)
})
