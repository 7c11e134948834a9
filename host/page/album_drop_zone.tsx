/** Shows where photos and films can be dropped onto the phone, and what became of them. */

import albumIcon from 'lucide-static/icons/images.svg'
import { useEffect, useState } from 'react'
import { droppedFiles } from '#host/page/album_drop.ts'
import styles from '#host/page/album_drop_zone.module.css'
import { type AlbumUploads, isOver, type Progress } from '#host/page/album_uploads.ts'
import { Icon } from '#host/page/icon.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** How long a message of success stays, in milliseconds. */
const newsTime = 4000

export function AlbumDropZone({ uploads }: { uploads: AlbumUploads }) {
  const [areFilesHeld, setAreFilesHeld] = useState(false)
  const closeNews = () => {
    uploads.progress.value = null
  }
  const progress = useNotifier(uploads.progress)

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

  return (
    <>
      {areFilesHeld && (
        <div className={styles.landing}>
          <Icon drawing={albumIcon} />
          松开，放入手机相册
        </div>
      )}
      {progress && <News progress={progress} onRead={closeNews} />}
    </>
  )
}

function News({ progress, onRead }: { progress: Progress; onRead(): void }) {
  const { total, kept, failures, fraction } = progress
  const settled = kept + failures.length
  const isGood = isOver(progress) && failures.length === 0
  useEffect(() => {
    if (!isGood) return
    const timer = setTimeout(onRead, newsTime)
    return () => clearTimeout(timer)
  })

  return (
    <div className={styles.news} role="status">
      {isOver(progress) ? (
        <p>{kept > 0 ? `手机相册新增 ${kept} 项` : '手机相册没有变化'}</p>
      ) : (
        <>
          <p>{`正在放入手机相册 ${settled + 1} / ${total}`}</p>
          <progress value={settled + fraction} max={total} />
        </>
      )}
      {failures.length > 0 && (
        <ul>
          {failures.map((failure, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list only grows
            <li key={place}>{failure}</li>
          ))}
        </ul>
      )}
      {isOver(progress) && failures.length > 0 && (
        <button type="button" onClick={onRead}>
          知道了
        </button>
      )}
    </div>
  )
}
