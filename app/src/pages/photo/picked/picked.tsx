/** The panel at the bottom of a picker, with the picks and the button that confirms them. */

import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import styles from '#app/pages/photo/picked/picked.module.css'
import { PickedHeader } from '#app/pages/photo/picked/picked_header.tsx'
import { PickedItem } from '#app/pages/photo/picked/picked_item.tsx'
import { isKept, type PhotoItem } from '#app/pages/photo/picked/picked_items.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

interface PickedProps {
  bloc: PhotoPickBloc
  /** Receives the elements of the slots, by their indices. */
  cells: Map<number, HTMLElement>
  /** Must always be the same function. */
  onOpen: (item: PhotoItem) => void
  onImport: () => void
}

const kCellWidth = 80
const kMargin = 16
/** Milliseconds in which the panel rises and the user notices it. */
const kRiseTime = 700

export function Picked({ bloc, cells, onOpen, onImport }: PickedProps) {
  const places = useNotifier(bloc.picked.places)
  const list = useRef<HTMLDivElement>(null)
  const failures = useNotifier(bloc.failures)
  const { hasFixedPlaces } = bloc
  const focused = hasFixedPlaces ? places.findIndex(isOpenPlace) : -1

  const showPlace = useEffectEvent((place: number) => {
    if (!list.current) return
    const { scrollLeft, clientWidth } = list.current
    const start = place * kCellWidth
    const end = start + kCellWidth + 2 * kMargin
    const isSeen = start >= scrollLeft && end <= scrollLeft + clientWidth
    if (!isSeen) scrollSmoothly(list.current, { left: end - clientWidth })
  })
  const tapped = places.findLastIndex((item) => item?.state === 'adding' && item.from)
  // Scrolls the slot that has just been filled and the next one into view.
  const next = tapped < 0 ? -1 : Math.max(tapped, places.indexOf(undefined))
  useLayoutEffect(() => {
    if (next >= 0) showPlace(next)
  }, [next])
  const showFailure = useEffectEvent(() => {
    const place = places.findIndex((item) => item && failures.has(item.id))
    if (place >= 0) showPlace(place)
  })
  useEffect(() => {
    if (failures.size > 0) showFailure()
  }, [failures])

  const isUp = places.some(isKept)
  const panel = useRef<HTMLElement>(null)
  // A finger on its way to a photo would hit the button that has risen there.
  useLayoutEffect(() => {
    if (isUp) ignoreTaps(panel.current, kRiseTime)
  }, [isUp])
  return (
    <section
      ref={panel}
      className={styles.panel}
      aria-label="已选素材"
      data-slots={hasFixedPlaces || undefined}
      data-up={isUp || undefined}
      inert={!isUp && !hasFixedPlaces}
    >
      <PickedHeader bloc={bloc} onImport={onImport} />
      <div ref={list} className={styles.list}>
        {places.map((item, place) => (
          <PickedItem
            key={hasFixedPlaces ? place : item?.id}
            picked={bloc.picked}
            isFocused={place === focused}
            failure={item && failures.get(item.id)}
            item={item}
            place={place}
            hasFixedPlaces={hasFixedPlaces}
            cells={cells}
            onOpen={onOpen}
          />
        ))}
      </div>
    </section>
  )
}

const isOpenPlace = (item: PhotoItem | undefined) => !item || item.state === 'adding'
