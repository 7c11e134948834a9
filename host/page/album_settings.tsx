/** The page of the phone's settings where users open the album to the app. */

import backIcon from 'lucide-static/icons/arrow-left.svg'
import { useEffect } from 'react'
import styles from '#host/page/album_settings.module.css'
import { Icon } from '#host/page/icon.tsx'

interface AlbumSettingsProps {
  readonly isAlbumOpen: boolean
  /**
   * Takes the wanted state rather than a toggle. If it rejects, the error is only logged and the
   * switch keeps showing `isAlbumOpen`.
   */
  onAlbum(open: boolean): Promise<void>
  onBack(): void
}

export function AlbumSettings({ isAlbumOpen, onAlbum, onBack }: AlbumSettingsProps) {
  // Having no dependency list, this effect runs after every render, so the browser's back button
  // calls the `onBack` of the latest props. The cleanup removes that same function; otherwise old
  // listeners would pile up and one press would go back several times.
  useEffect(() => {
    window.addEventListener('popstate', onBack)
    return () => window.removeEventListener('popstate', onBack)
  })

  return (
    <section className={styles.settings} aria-label="手机设置">
      <header>
        <button type="button" aria-label="回到应用" onClick={onBack}>
          <Icon drawing={backIcon} />
        </button>
        <h1>星桥帧工</h1>
      </header>
      <h2>允许应用访问</h2>
      <button
        type="button"
        role="switch"
        aria-checked={isAlbumOpen}
        className={styles.permission}
        onClick={() => onAlbum(!isAlbumOpen).catch(console.error)}
      >
        照片和视频
        <span className={styles.switch} />
      </button>
    </section>
  )
}
