/** Takes photos and films that are dropped onto the phone, and shows where. */

import albumIcon from 'lucide-static/icons/images.svg'
import { useEffect, useState } from 'react'
import { droppedFiles } from '#host/page/album_drop.ts'
import styles from '#host/page/album_drop_zone.module.css'
import type { AlbumUploads } from '#host/page/album_uploads.ts'
import { Icon } from '#host/page/icon.tsx'

export function AlbumDropZone({ uploads }: { uploads: AlbumUploads }) {
  const [areFilesHeld, setAreFilesHeld] = useState(false)

  useEffect(() => {
    const leaving = new AbortController()
    const on = (
      type: 'dragstart' | 'dragover' | 'dragleave' | 'drop',
      act: (event: DragEvent) => void,
    ) => window.addEventListener(type, act, { signal: leaving.signal })
    // Pictures of the page itself cannot be dragged.
    on('dragstart', (event) => event.preventDefault())
    // Dropped beside the phone, a file would replace the page; so the whole window takes files.
    on('dragover', (event) => {
      if (!event.dataTransfer?.types.includes('Files')) return
      event.preventDefault()
      event.dataTransfer.dropEffect = 'copy'
      setAreFilesHeld(true)
    })
    on('dragleave', ({ relatedTarget }) => {
      if (!relatedTarget) setAreFilesHeld(false)
    })
    on('drop', (event) => {
      if (!event.dataTransfer?.types.includes('Files')) return
      event.preventDefault()
      setAreFilesHeld(false)
      droppedFiles(event.dataTransfer).then(uploads.upload, console.error)
    })
    return () => leaving.abort()
  }, [uploads])

  if (!areFilesHeld) return null
  return (
    <div className={styles.landing}>
      <Icon drawing={albumIcon} />
      松开，放入手机相册
    </div>
  )
}
