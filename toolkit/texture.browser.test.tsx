/*
 * Mounts the component in two sections of a real page and moves textures between them, to see
 * which section holds the canvas element itself.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { addTexture, removeTexture } from '#platform/textures.ts'
import { Texture } from '#toolkit/texture.tsx'

test('the newest view has the picture; the one before keeps a still of it until it gets it back', () => {
  const canvas = document.createElement('canvas')
  // Painted, so that a blank still would not pass for a copy.
  canvas.getContext('2d')?.fillRect(0, 0, 300, 150)
  const other = document.createElement('canvas')
  const id = addTexture(canvas)
  const otherId = addTexture(other)
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  const show = (small: number | null, large: number | null) =>
    flushSync(() =>
      root.render(
        <>
          <section id="small">{small !== null && <Texture id={small} />}</section>
          <section id="large">{large !== null && <Texture id={large} />}</section>
        </>,
      ),
    )
  const inView = (name: string) => [
    ...document.querySelectorAll<HTMLCanvasElement>(`#${name} canvas`),
  ]

  show(id, null)
  expect(inView('small')).toEqual([canvas])
  show(id, id)
  expect(inView('large')).toEqual([canvas])
  // The canvas itself would give false here, so only a separate element with the same pixels
  // passes.
  const stills = inView('small').map((still) => still !== canvas && still.toDataURL())
  expect(stills).toEqual([canvas.toDataURL()])
  show(id, otherId)
  expect([inView('small'), inView('large')]).toEqual([[canvas], [other]])
  show(id, id)
  removeTexture(id)
  // With the texture removed there is no canvas to give back, so the uncovered view must lose its
  // still too.
  show(id, null)
  expect(inView('small')).toEqual([])
  root.unmount()
})
