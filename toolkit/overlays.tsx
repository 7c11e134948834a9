/** Dialogs, sheets, menus and toasts: what lies over the pages for a while. */

import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { ErrorBoundary } from '#toolkit/error_boundary.tsx'
import { followHands } from '#toolkit/focus_rings.ts'
import { trapFocus } from '#toolkit/focus_trap.ts'
import { useFocusVisit } from '#toolkit/focus_visit.ts'
import { appear, disappear } from '#toolkit/motion.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import styles from '#toolkit/overlays.module.css'
import { markPresses } from '#toolkit/press_marks.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface OverlayOptions {
  /**
   * The colour of the barrier (scrim) over all that lies below, which is inert then: out of reach
   * of fingers, keys and focus. Without a barrier everything below stays in use.
   */
  readonly barrier?: string
  /** Whether a tap beside the overlay closes it; by default only where there is a barrier. */
  readonly closesOnTapBeside?: boolean
  /**
   * Handles the back key and Escape. By default they close an overlay that has a barrier, and go on
   * to the overlays below where there is none.
   */
  readonly onBack?: () => void
  /**
   * False lets touches through (`pointer-events: none`), as a toast does; such an overlay lies over
   * all others.
   */
  readonly touchable?: boolean
  /** Above all other overlays, and usable there whatever barriers they have. */
  readonly floating?: boolean
  /**
   * The style from which the overlay appears and to which it disappears; transparent by default.
   */
  readonly from?: Keyframe
  /** Of the animation in either direction, in milliseconds. */
  readonly duration?: number
}

export interface OverlayHandle {
  /** Closes this overlay, and no other. */
  readonly close: () => void
  /** Resolves when the overlay has animated out. */
  readonly closed: Promise<void>
}

export interface ShownOverlay extends OverlayHandle {
  readonly element: HTMLElement | null
}

let overlaysMade = 0

class Overlay implements ShownOverlay {
  readonly id = ++overlaysMade
  readonly view: ReactNode
  readonly closed: Promise<void>
  isClosing = false
  element: HTMLElement | null = null
  private tellClosed = () => {}

  constructor(
    view: ReactNode | ((handle: OverlayHandle) => ReactNode),
    readonly options: OverlayOptions,
  ) {
    this.closed = new Promise((resolve) => {
      this.tellClosed = resolve
    })
    this.view = typeof view === 'function' ? view(this) : view
  }

  readonly close = () => {
    if (this.isClosing) return
    this.isClosing = true
    shown.value = [...shown.value]
    unawaited(this.leave(), 'closing an overlay')
  }

  private async leave() {
    try {
      await this.move(disappear)
    } finally {
      shown.value = shown.value.filter((other) => other !== this)
      this.tellClosed()
    }
  }

  async move(how: typeof appear) {
    const { from = { opacity: 0 }, duration = 250 } = this.options
    const content = this.element?.lastElementChild
    const barrier = content?.previousElementSibling
    const moves = [...(content?.children ?? [])].map((part) => how(part, from, { duration }))
    if (barrier) moves.push(how(barrier, { opacity: 0 }, { duration }))
    await Promise.all(moves)
  }
}

const shown = new Notifier<readonly Overlay[]>([])

export const overlays = {
  open(
    view: ReactNode | ((handle: OverlayHandle) => ReactNode),
    options: OverlayOptions = {},
  ): OverlayHandle {
    const overlay = new Overlay(view, options)
    shown.value = [...shown.value, overlay]
    return overlay
  },

  /** Gives the back key to the top overlay that wants it; false where none does. */
  back(): boolean {
    const overlay = shown.value.findLast(
      ({ isClosing, options }) => !isClosing && (options.barrier || options.onBack),
    )
    if (!overlay) return false
    const { onBack = overlay.close } = overlay.options
    onBack()
    return true
  },

  /** Those with a barrier, from bottom to top. Debug tools look through them. */
  get dialogs(): readonly ShownOverlay[] {
    return shown.value.filter(({ isClosing, options }) => !isClosing && options.barrier)
  },
}

/** The app's outermost view: its pages, and all overlays above them. */
export function OverlayLayer({ children }: { children: ReactNode }) {
  const open = useNotifier(shown)
  const layer = useRef<HTMLDivElement>(null)
  useEffect(() => markPresses(document), [])
  useEffect(() => followHands(document.documentElement), [])
  useEffect(() => {
    document.addEventListener('keydown', handleKey)
    return () => document.removeEventListener('keydown', handleKey)
  }, [])
  const modal = open.findLastIndex(({ isClosing, options }) => !isClosing && options.barrier)
  const isCovered = modal >= 0
  useLayoutEffect(() => {
    if (!isCovered) ignoreTaps(layer.current)
  }, [isCovered])
  return (
    <>
      <div ref={layer} className={styles.layer} inert={isCovered}>
        {children}
      </div>
      {open.map((overlay, index) => (
        <OverlayView
          key={overlay.id}
          overlay={overlay}
          isClosing={overlay.isClosing}
          isOutOfReach={overlay.isClosing || (index < modal && !overlay.options.floating)}
        />
      ))}
    </>
  )
}

function handleKey(event: KeyboardEvent): void {
  const { activeElement, body } = document
  const focused = shown.value.find(({ element }) => element?.contains(activeElement))
  // The body has the focus after it was lost, for example with a removed button.
  if (!focused && activeElement !== body) return
  const modal = shown.value.findLast(({ isClosing, options }) => !isClosing && options.barrier)
  if (event.key === 'Escape' && (modal || focused)) overlays.back()
  if (event.key === 'Tab' && modal?.element && (!focused || focused === modal)) {
    trapFocus(modal.element, event)
  }
}

interface OverlayViewProps {
  overlay: Overlay
  isClosing: boolean
  isOutOfReach: boolean
}

function OverlayView({ overlay, isClosing, isOutOfReach }: OverlayViewProps) {
  const { barrier, closesOnTapBeside = true, touchable = true, floating } = overlay.options
  const element = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    overlay.element = element.current
    unawaited(overlay.move(appear), 'showing an overlay')
  }, [overlay])

  useLayoutEffect(() => {
    if (!isOutOfReach) ignoreTaps(element.current)
  }, [isOutOfReach])
  useFocusVisit(element, Boolean(barrier) && !isClosing)

  return (
    <div
      ref={element}
      className={`${styles.overlay} ${touchable ? styles.touchable : ''}`}
      data-floating={floating || !touchable || undefined}
      tabIndex={-1}
    >
      {barrier && (
        <button
          type="button"
          className={styles.barrier}
          style={{ background: barrier }}
          tabIndex={-1}
          aria-label="关闭"
          disabled={!closesOnTapBeside}
          onClick={overlay.close}
        />
      )}
      <div className={styles.content} inert={isOutOfReach}>
        <ErrorBoundary onBack={overlay.close}>{overlay.view}</ErrorBoundary>
      </div>
    </div>
  )
}
