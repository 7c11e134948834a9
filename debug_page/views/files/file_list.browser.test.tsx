/*
 * Checks in a browser that a folder of 5,000 files is drawn only in part, yet can be walked
 * through by Tab and by scrolling. The steps build on each other: the list is mounted, focus
 * crosses the edge of the drawn rows, and then the list jumps to its end.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { FileList } from '#debug_page/views/files/file_list.tsx'
import type { FileModel } from '#packages/q_debug_tools/contract.ts'

const fileOf = (name: string, type: FileModel['type']): FileModel => ({
  name,
  type,
  absolute: `/album/${name}`,
  size: 1,
  lastModified: 1,
  readOnly: false,
})

test('a folder with thousands of files can be walked through, also by key', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  // With rows of 32 px, ten of them fit into this height.
  frame.style.cssText = 'display: flex; flex-direction: column; height: 320px'
  const photos = Array.from({ length: 5_000 }, (_, index) => fileOf(`${index + 1}.jpg`, 'file'))
  const opened: string[] = []
  // Renders synchronously, so the list is in the page before the first query.
  flushSync(() =>
    createRoot(frame).render(
      <FileList
        files={[...photos.toReversed(), fileOf('trips', 'dir')]}
        selected={null}
        onOpen={({ name }) => opened.push(name)}
        onChanged={async () => {}}
      />,
    ),
  )
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const rendered = () => [...frame.querySelectorAll('li')]
  await expect.element(button('trips')).toBeInViewport()
  // After the folder, 9.jpg is the tenth row, but only if names are sorted by number; as text it
  // would stand far below.
  await expect.element(button('9.jpg')).toBeInViewport()
  expect(rendered().length).toBeLessThan(500)

  const last = rendered().at(-1)
  const buttons = last?.querySelectorAll('button') ?? []
  // The last button of the row is focused, so that the next Tab has to leave the row.
  buttons[buttons.length - 1]?.focus()
  // Focus has to make the list draw further rows first; pressed too early, Tab would find no next
  // row.
  await expect.poll(() => rendered().at(-1)).not.toBe(last)
  await userEvent.keyboard('{Tab}{Enter}')
  const next = last?.nextElementSibling?.querySelector('button')?.title
  expect(opened).toEqual([next])

  const scroller = frame.firstElementChild as HTMLElement
  scroller.scrollTop = scroller.scrollHeight
  await button('5000.jpg').click()
  expect(opened.at(-1)).toBe('5000.jpg')
})
