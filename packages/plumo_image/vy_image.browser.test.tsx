import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import {
  fetchPicturesWithPhone,
  loadMissingPictures,
  VyImage,
} from '#packages/plumo_image/index.ts'
import { wrapHttpClient } from '#platform/http.ts'

test('a picture that leaves stops loading while it is still in the document', () => {
  const root = createRoot(document.body)
  flushSync(() => root.render(<VyImage src="https://cdn.example/picture.png" />))
  const image = document.querySelector('img') as HTMLImageElement
  const removeAttribute = vi.spyOn(image, 'removeAttribute').mockImplementation((name) => {
    expect([name, image.isConnected]).toEqual(['src', true])
  })
  flushSync(() => root.render(null))
  expect(removeAttribute).toHaveBeenCalledOnce()
  root.unmount()
})

test('a missing picture leaves its box plain, until another one comes', async () => {
  const root = createRoot(document.body)
  const show = (src: string) => flushSync(() => root.render(<VyImage src={src} />))
  const width = () => document.querySelector('img')?.naturalWidth
  show('/missing.jpg')
  await expect.poll(width).toBe(1)
  show('/assets/sample/covers/cover_01.jpg')
  await expect.poll(width).toBe(720)
  root.unmount()
})

test('a missing picture comes when it is asked for again', async () => {
  const root = createRoot(document.body)
  flushSync(() => root.render(<VyImage src="/assets/sample/covers/cover_01.jpg" />))
  const image = document.querySelector('img') as HTMLImageElement
  await expect.poll(() => image.naturalWidth).toBe(720)
  // As if the network had been lost before it came.
  image.dispatchEvent(new Event('error'))
  await expect.poll(() => image.naturalWidth).toBe(1)
  loadMissingPictures()
  await expect.poll(() => image.naturalWidth).toBe(720)
  root.unmount()
})

test('while debug tools want it, pictures come through the phone', async () => {
  const photo = await (await fetch('/assets/sample/covers/cover_01.jpg')).bytes()
  const connection = { remoteAddress: '', remotePort: 0, localPort: 0 }
  let isOnline = false
  let answer = () => {}
  const answered = new Promise<void>((resolve) => {
    answer = resolve
  })
  wrapHttpClient(() => async ({ url }) => {
    await answered
    if (!isOnline) throw new Error('no network')
    return { status: 200, statusText: '', headers: [], body: photo, url, connection }
  })
  let isWanted = true
  const loaded = vi.fn()
  fetchPicturesWithPhone(() => isWanted)
  const root = createRoot(document.body)
  const show = (src: string) => flushSync(() => root.render(<VyImage src={src} onLoad={loaded} />))
  show('https://cdn.example/cover.jpg')
  const image = document.querySelector('img') as HTMLImageElement
  await expect.poll(() => image.naturalWidth).toBe(1)
  expect(loaded).not.toHaveBeenCalled()
  answer()
  await expect.poll(() => loaded).toHaveBeenCalledOnce()
  isOnline = true
  loadMissingPictures()
  await expect.poll(() => image.naturalWidth).toBe(720)

  isWanted = false
  show('https://cdn.example/cover.jpg') // what has begun goes on
  expect(image.src).toContain('blob:')
  show('/assets/sample/covers/cover_02.jpg')
  await expect.poll(() => image.src).toContain('cover_02.jpg')
  root.unmount()
})
