/** Stands for the other apps on the phone, to which a user shares a template to unlock it. */

import { useEffect, useState } from 'react'
import { type ShareSheetService, shareSheetChannel } from '#host/device/native/share_sheet.ts'
import type { AppLifecycle } from '#host/page/app_lifecycle.ts'
import styles from '#host/page/share_sheet.module.css'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'

type Answer = (shared: boolean) => void

interface ShareSheetProps {
  device: HostLink
  takeBack: AppLifecycle['takeBack']
}

export function ShareSheet({ device, takeBack }: ShareSheetProps) {
  const [answer, setAnswer] = useState<Answer | null>(null)

  useEffect(() => {
    let current: Answer | null = null
    const service: ShareSheetService = {
      offer() {
        // A new request replaces one that is still open.
        current?.(false)
        return new Promise((resolve) => {
          current = (shared) => {
            setAnswer(null)
            resolve(shared)
          }
          setAnswer(() => current)
        })
      },
    }
    serveHostService(shareSheetChannel, device, service)
  }, [device])

  useEffect(() => (answer ? takeBack(() => answer(false)) : undefined), [answer, takeBack])

  if (!answer) return null
  return (
    <div className={styles.shade}>
      <div className={styles.sheet} role="dialog" aria-label="分享模板">
        <p>分享给好友，即可解锁这个模板</p>
        <button type="button" onClick={() => answer(false)}>
          取消
        </button>
        <button type="button" onClick={() => answer(true)}>
          分享
        </button>
      </div>
    </div>
  )
}
