/** A row of filters. Each item opens a panel below the row, over all the rest of the page. */

import {
  createContext,
  type ReactNode,
  useContext,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import type { FilterOptionBloc } from '#app/widgets/filter/bloc/filter_option_bloc.ts'
import styles from '#app/widgets/filter/filter_bar.module.css'
import type { FilterBarModel } from '#app/widgets/filter/model/filter_bar_model.ts'
import { appear, disappear } from '#toolkit/motion.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface FilterBarPlace {
  readonly optionBloc: FilterOptionBloc
  readonly openItem: FilterBarModel | undefined
  readonly open: (item: FilterBarModel) => void
  readonly close: () => void
}

/**
 * The default is null so that useFilterBar can tell a view outside a bar from one inside. React
 * context passes through portals, so the panels still find their bar although they are drawn
 * inside the route element.
 */
const FilterBarContext = createContext<FilterBarPlace | null>(null)

/** For the items and the panels of a bar. */
export function useFilterBar(): FilterBarPlace {
  const bar = useContext(FilterBarContext)
  if (!bar) throw new Error('This view belongs to no filter bar')
  return bar
}

interface FilterBarProps {
  optionBloc: FilterOptionBloc
  /** The items, and any views between them. Items share the free width. */
  children: ReactNode
}

interface Panel {
  readonly key: number
  readonly item: FilterBarModel
  readonly isOpen: boolean
}

export function FilterBar({ optionBloc, children }: FilterBarProps) {
  const { route, isTop } = useRoute()
  const row = useRef<HTMLDivElement>(null)
  const [top, setTop] = useState(0)
  /** At most one panel is open; others may still be animating out. */
  const [panels, setPanels] = useState<readonly Panel[]>([])
  // This is the very object that was given to `open`, and items compare themselves with it by
  // identity. A model therefore has to stay the same object between renders, or its item no longer
  // counts as the open one.
  const openItem = panels.find(({ isOpen }) => isOpen)?.item

  // Closing only marks the panels. Each one stays in the list, and so in the page, until its
  // Dropdown has animated out and calls onGone, which removes it by key.
  const close = () => setPanels((shown) => shown.map((panel) => ({ ...panel, isOpen: false })))
  const open = (item: FilterBarModel) => {
    const bottomOfRow = row.current?.getBoundingClientRect().bottom ?? 0
    // The panels are positioned inside the route element, so the viewport coordinate is turned
    // into an offset from its top: a row ending at 148 in a route starting at 44 gives 104.
    setTop(bottomOfRow - (route.element?.getBoundingClientRect().top ?? 0))
    // This has to come before the new panel is added: the queued updates run in order, and the
    // other way round the new panel would be closed too.
    close()
    // New panels go to the end, so the last key is the largest: after keys 3 and 4 comes 5.
    // Opening an item again while its old panel animates out thus mounts a second Dropdown.
    setPanels((shown) => [...shown, { key: (shown.at(-1)?.key ?? 0) + 1, item, isOpen: true }])
  }

  const keepPage = () => {
    close()
    return false
  }
  useBackGuard(openItem ? keepPage : null)
  // Setting state while rendering makes React render again at once. The check of openItem ends
  // this, since after closing no panel is open.
  if (openItem && !isTop) close()

  return (
    <FilterBarContext value={{ optionBloc, openItem, open, close }}>
      <div ref={row} className={styles.row}>
        {children}
      </div>
      {panels.length > 0 &&
        route.element &&
        createPortal(
          <div className={styles.below} style={{ top }} inert={!openItem}>
            <button
              type="button"
              className={styles.mask}
              aria-label="关闭"
              tabIndex={-1}
              onClick={close}
            />
            {panels.map(({ key, item, isOpen }) => (
              <Dropdown
                key={key}
                item={item}
                isOpen={isOpen}
                onGone={() => setPanels((shown) => shown.filter((panel) => panel.key !== key))}
              />
            ))}
          </div>,
          route.element,
        )}
    </FilterBarContext>
  )
}

const rolledUp = { transform: 'translateY(-100%)' }
const motion = { duration: 150 }

interface DropdownProps {
  item: FilterBarModel
  isOpen: boolean
  onGone: () => void
}

function Dropdown({ item, isOpen, onGone }: DropdownProps) {
  const { close } = useFilterBar()
  const { keyboard, height } = useNotifier(phoneScreen)
  const view = useRef<HTMLElement>(null)
  const free = height - keyboard
  // The keyboard makes the panel lower, which may leave the field below its end.
  useLayoutEffect(() => {
    if (free > 0) view.current?.querySelector('input:focus')?.scrollIntoView({ block: 'nearest' })
  }, [free])

  // An effect event sees the newest onGone, which the bar creates anew in each render, without
  // making the effect below run again for it.
  const leave = useEffectEvent(async (panel: HTMLElement) => {
    await disappear(panel, rolledUp, motion)
    onGone()
  })
  useLayoutEffect(() => {
    const panel = view.current
    if (!panel) return
    if (!isOpen) return unawaited(leave(panel), 'closing a filter')
    // Read before the focus moves into the panel, because this is the element that gets it back.
    const opener = document.activeElement
    panel.focus({ preventScroll: true })
    unawaited(appear(panel, rolledUp, motion), 'opening a filter')
    // Runs when the panel closes or unmounts. Focus that has already moved elsewhere, such as to
    // another item, is left alone.
    return () => {
      if (!panel.contains(document.activeElement)) return
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [isOpen])

  return (
    <section
      ref={view}
      className={styles.panel}
      style={{ maxHeight: `calc(100% - ${keyboard}px)` }}
      aria-label={item.defaultName}
      tabIndex={-1}
      inert={!isOpen}
      onKeyDown={({ key }) => key === 'Escape' && close()}
    >
      {item.dropdown}
    </section>
  )
}
