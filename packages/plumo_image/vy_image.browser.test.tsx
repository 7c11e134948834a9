import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { VyImage } from '#packages/plumo_image/index.ts'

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
