/** Tells the user if this browser cannot make films. The rest of the app works all the same. */

import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import styles from '#host/page/album_drop_zone.module.css'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

export function BrowserNotice() {
  const [missing, setMissing] = useState<readonly string[]>([])
  const notice = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const check = new Worker(new URL('./browser_check.ts', import.meta.url), { type: 'module' })
    check.onmessage = ({ data }: MessageEvent<readonly string[]>) => {
      setMissing(data)
      check.terminate()
    }
    return () => check.terminate()
  }, [])

  useLayoutEffect(() => {
    if (missing.length > 0) ignoreTaps(notice.current)
  }, [missing])

  if (missing.length === 0) return null
  return (
    <div ref={notice} className={styles.news} role="status">
      <p>
        {`此浏览器缺少 ${missing.join('、')}，不能制作视频，请改用新版 Chrome、Edge 或 Firefox，并开启图形加速。`}
      </p>
      <button type="button" onClick={() => setMissing([])}>
        知道了
      </button>
    </div>
  )
}
