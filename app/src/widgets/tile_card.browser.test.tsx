import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { TileCard } from '#app/widgets/tile_card.tsx'

test('a card is as high without its cover as with it', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.width = '90px'
  const covers = ['/assets/sample/covers/cover_01.jpg', 'missing.jpg']
  flushSync(() =>
    createRoot(frame).render(
      covers.map((coverUrl) => (
        <TileCard
          key={coverUrl}
          video={{ coverUrl, width: 720, height: 1280, headUrl: null, caption: coverUrl }}
        />
      )),
    ),
  )
  const heights = () =>
    covers.map((name) => page.getByRole('figure', { name }).element().clientHeight)
  expect(heights()).toEqual([187, 187])
  const isLoaded = () => [...document.images].every(({ complete }) => complete)
  await expect.poll(isLoaded).toBe(true)
  expect(heights()).toEqual([187, 187])
})
