/** Tells what becomes of the photos and films that the user puts into the phone's album. */

import { useEffect } from 'react'
import styles from '#host/page/album_news.module.css'
import { type AlbumUploads, isOver, type Progress } from '#host/page/album_uploads.ts'
import { Notice } from '#host/page/notices.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** How long a message of success stays, in milliseconds. */
const newsTime = 4000

export function AlbumNews({ uploads }: { uploads: AlbumUploads }) {
  const progress = useNotifier(uploads.progress)
  const close = () => {
    uploads.progress.value = null
  }
  return progress && <News progress={progress} onRead={close} />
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
    <Notice onRead={isOver(progress) && !isGood ? onRead : null}>
      {isOver(progress) ? (
        <p>{kept > 0 ? `手机相册新增 ${kept} 项` : '手机相册没有变化'}</p>
      ) : (
        <>
          <p>{`正在放入手机相册 ${settled + 1} / ${total}`}</p>
          <progress className={styles.progress} value={settled + fraction} max={total} />
        </>
      )}
      {failures.length > 0 && (
        <ul className={styles.failures}>
          {failures.map((failure, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list only grows
            <li key={place}>{failure}</li>
          ))}
        </ul>
      )}
    </Notice>
  )
}
