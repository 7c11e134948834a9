/** Shows a moving picture of the host's media engine, stretched to the box around it. */

import { useLayoutEffect, useRef } from 'react'
import { textureCanvas } from '#platform/textures.ts'
import styles from '#toolkit/texture.module.css'

/** `id`: of a texture. Nothing is shown while it has no picture. */
export function Texture({ id }: { id: number }) {
  const view = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => (view.current ? showPicture(id, view.current) : undefined), [id])
  return <div className={styles.texture} ref={view} />
}

/** A stack of views for each canvas, which can be in one place only: the newest view has it. */
const views = new Map<number, HTMLElement[]>()

/** Returns the function that gives the canvas back to the previous view. */
function showPicture(id: number, view: HTMLElement) {
  const place = (viewsNow: HTMLElement[]) => {
    views.set(id, viewsNow)
    if (viewsNow.length === 0) views.delete(id)
    const canvas = textureCanvas(id)
    const before = canvas?.parentElement
    const newest = viewsNow.at(-1)
    // The page below is visible again while the page with the newest view slides away.
    if (canvas && before && before !== newest && viewsNow.includes(before)) {
      canvas.replaceWith(stillOf(canvas))
    }
    if (newest) newest.replaceChildren(...(canvas ? [canvas] : []))
    else canvas?.remove()
  }
  place([...(views.get(id) ?? []), view])
  return () => {
    place((views.get(id) ?? []).filter((other) => other !== view))
  }
}

function stillOf(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const still = document.createElement('canvas')
  still.width = canvas.width
  still.height = canvas.height
  if (canvas.width > 0 && canvas.height > 0) still.getContext('2d')?.drawImage(canvas, 0, 0)
  return still
}
