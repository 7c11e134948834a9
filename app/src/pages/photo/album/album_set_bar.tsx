/**
 * The top bar of a picker: a close button, and the album's name, which opens the list of albums.
 */

import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import type { AlbumMedia } from '#app/pages/photo/album/album_media.ts'
import { AlbumSet } from '#app/pages/photo/album/album_set.tsx'
import styles from '#app/pages/photo/album/album_set_bar.module.css'
import { img } from '#app/utils/asset_utils.ts'
import type { AlbumInfo } from '#packages/plumo_album/index.ts'
import { useFocusVisit } from '#toolkit/focus_visit.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface AlbumSetBarProps {
  album: AlbumMedia
  /** Whether the user cannot choose another album. */
  isFixed: boolean
  /** While the picker waits for the phone, the close button only ends that. */
  onStopWaiting: (() => void) | undefined
  /** The content that the open list of albums covers. */
  children: ReactNode
}

export function AlbumSetBar({ album, isFixed, onStopWaiting, children }: AlbumSetBarProps) {
  const { close } = useRoute()
  const { albums, current } = useNotifier(album.choice)
  const [isOpen, setOpen] = useState(false)
  const closeSet = () => setOpen(false)
  /** What the close button and the back key do before they close the picker. */
  const endFirst = onStopWaiting ?? (isOpen ? closeSet : undefined)
  const goBack = () => {
    endFirst?.()
    return false
  }
  useBackGuard(endFirst ? goBack : null)
  const set = useRef<HTMLElement>(null)
  useFocusVisit(set, isOpen)
  const closer = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    // A tap that was meant for the wait must not close the picker, which forgets the picks.
    if (!onStopWaiting) ignoreTaps(closer.current)
  }, [onStopWaiting])

  function choose(chosen: AlbumInfo) {
    closeSet()
    unawaited(album.loadMediaList(chosen), 'showing another album')
  }

  return (
    <>
      <header className={styles.bar}>
        <button
          // Another button, which the second click of a mouse does not hit.
          key={onStopWaiting ? 'ends the wait' : 'closes'}
          ref={closer}
          type="button"
          className={styles.close}
          aria-label="关闭"
          onClick={endFirst ?? (() => close())}
        >
          <img src={img('btn_close_normal')} alt="" />
        </button>
        <button
          type="button"
          className={styles.name}
          disabled={isFixed}
          aria-expanded={isFixed ? undefined : isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          {shorten(current?.name ?? '相册')}
          {!isFixed && <img src={img('album_icon_down')} alt="" />}
        </button>
      </header>
      <div className={styles.content}>
        <div className={styles.covered} inert={isOpen}>
          {children}
        </div>
        <section
          ref={set}
          className={styles.set}
          aria-label="相册"
          data-open={isOpen || undefined}
          inert={!isOpen}
          tabIndex={-1}
          onKeyDown={({ key }) => key === 'Escape' && closeSet()}
        >
          <AlbumSet albums={albums} onTap={choose} />
        </section>
      </div>
    </>
  )
}

/** Counts characters as the user sees them, not code units. */
function shorten(name: string): string {
  const characters = [...name]
  return characters.length > 10 ? `${characters.slice(0, 7).join('')}...` : name
}
