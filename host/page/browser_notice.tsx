/** Tells the user if this browser cannot make films. The rest of the app works all the same. */

import { useEffect, useState } from 'react'
import { Notice } from '#host/page/notices.tsx'

export function BrowserNotice() {
  const [missing, setMissing] = useState<readonly string[]>([])

  useEffect(() => {
    const check = new Worker(new URL('./browser_check.ts', import.meta.url), { type: 'module' })
    check.onmessage = ({ data }: MessageEvent<readonly string[]>) => {
      setMissing(data)
      check.terminate()
    }
    return () => check.terminate()
  }, [])

  if (missing.length === 0) return null
  return (
    <Notice onRead={() => setMissing([])}>
      <p>
        {`此浏览器缺少 ${missing.join('、')}，不能制作视频，请改用新版 Chrome、Edge 或 Firefox，并开启图形加速。`}
      </p>
    </Notice>
  )
}
