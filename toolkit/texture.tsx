/** Shows a moving picture of the host's media engine, stretched to the box around it. */

import { useLayoutEffect, useRef } from 'react'
import { textureCanvas } from '#platform/textures.ts'
import styles from '#toolkit/texture.module.css'

/** An id without a picture leaves the view empty. */
export function Texture({ id }: { id: number }) {
  const view = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => (view.current ? showPicture(id, view.current) : undefined), [id])
  return <div className={styles.texture} ref={view} />
}

/** The views of each picture. A canvas can be in one place only: the newest view has it. */
const views = new Map<number, HTMLElement[]>()

/** Returns what ends it and gives the picture back to the view that had it before. */
function showPicture(id: number, view: HTMLElement) {
  const place = (viewsNow: HTMLElement[]) => {
    views.set(id, viewsNow)
    if (viewsNow.length === 0) views.delete(id)
    const canvas = textureCanvas(id)
    canvas?.remove()
    if (canvas) viewsNow.at(-1)?.append(canvas)
  }
  place([...(views.get(id) ?? []), view])
  return () => {
    place((views.get(id) ?? []).filter((other) => other !== view))
  }
}
