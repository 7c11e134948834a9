/** The animation in which a pick flies from the album into its slot. */

import { useLayoutEffect, useRef, useState } from 'react'
import { pickedPicture } from '#app/pages/media/pictures/grid_picture.ts'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import styles from '#app/pages/photo/album/album_animation.module.css'
import type { PhotoItem, PickedItems } from '#app/pages/photo/picked/picked_items.ts'
import { useNotifier } from '#toolkit/notifier.ts'

interface AlbumAnimationProps {
  picked: PickedItems
  /** The elements of the slots, by their indices. */
  cells: ReadonlyMap<number, HTMLElement>
}

/**
 * Draws one flight for each slot whose item is still being added, if it is known where the pick
 * came from and the slot has an element. The key is the item's id, not its slot, so a flight goes
 * on when the item's index changes.
 */
export function AlbumAnimation({ picked, cells }: AlbumAnimationProps) {
  const places = useNotifier(picked.places)
  return places.map((item, place) => {
    const cell = cells.get(place)
    if (item?.state !== 'adding' || !item.from || !cell) return null
    return <Flight key={item.id} item={item} from={item.from} cell={cell} />
  })
}

function Flight(props: { item: PhotoItem; from: DOMRect; cell: HTMLElement }) {
  const view = useRef<HTMLDivElement>(null)
  // Keeps the start and the slot's element of the first render. Later props may bring other
  // objects, and these would restart the effect in the middle of the flight.
  const [{ from, cell }] = useState(props)
  useLayoutEffect(() => {
    const { current: element } = view
    if (!element?.parentElement) return
    const page = element.parentElement.getBoundingClientRect()
    // The element's own animation serves as the clock. If there is none, or it has no progress to
    // report, the share is 1: the picture is put on the slot and no further frame is requested.
    const [flight] = element.getAnimations()
    let frame = 0
    const move = () => {
      const share = flight?.effect?.getComputedTiming().progress ?? 1
      // Measured in each frame, since the panel with the slot may be moving, too.
      const to = cell.getBoundingClientRect()
      // Goes straight from the start to the slot: from 100 to 20, a share of 0.25 gives 80.
      const between = (name: 'left' | 'top' | 'width') =>
        from[name] + (to[name] - from[name]) * share
      // The rectangles are relative to the viewport, but the translation starts from the element's
      // place in its parent, so the parent's corner is subtracted.
      element.style.translate = `${between('left') - page.left}px ${between('top') - page.top}px`
      element.style.width = `${between('width')}px`
      if (share < 1) frame = requestAnimationFrame(move)
    }
    // The first step runs within the layout effect, so the picture is at its start before the
    // browser paints it.
    move()
    // `frame` holds the latest request, so this stops the loop wherever it is.
    return () => cancelAnimationFrame(frame)
  }, [from, cell])
  return (
    <div ref={view} className={styles.flight}>
      <NativeImage image={pickedPicture(props.item.media)} />
    </div>
  )
}
