/*
 * Renders three cards at one width, with a working cover, a broken one and none, and compares
 * their heights before and after the pictures settle, so that a late or failed picture cannot
 * shift the layout.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { TileCard } from '#app/widgets/tile_card.tsx'

test('a card is as high without its cover as with it', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.width = '90px'
  const size = { width: 720, height: 1280 }
  const videos = [
    { caption: 'complete', coverUrl: '/assets/sample/covers/cover_01.jpg', ...size },
    { caption: 'missing picture', coverUrl: 'missing.jpg', ...size },
    { caption: 'bare', coverUrl: null, width: null, height: null },
  ]
  flushSync(() =>
    createRoot(frame).render(
      videos.map((video) => <TileCard key={video.caption} video={{ headUrl: null, ...video }} />),
    ),
  )
  const heights = () =>
    videos.map(({ caption: name }) => page.getByRole('figure', { name }).element().clientHeight)
  // Measured right after the synchronous render, without waiting for the pictures.
  expect(heights()).toEqual([187, 187, 187])
  // A picture that failed to load also counts as complete, so the missing one does not block the
  // wait.
  const isLoaded = () => [...document.images].every(({ complete }) => complete)
  await expect.poll(isLoaded).toBe(true)
  expect(heights()).toEqual([187, 187, 187])
})
