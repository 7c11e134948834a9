/**
 * Stands for the other apps on the phone: users share a template with them to unlock it, and publish
 * their videos there.
 */

import { useEffect, useState } from 'react'
import { type ShareSheetService, shareSheetChannel } from '#host/device/native/share_sheet.ts'
import type { AppLifecycle } from '#host/page/app_lifecycle.ts'
import styles from '#host/page/share_sheet.module.css'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'

/**
 * An open sheet together with the promise of its caller, which `answer` settles as it closes the
 * sheet.
 */
interface Sheet {
  /** Null where a template is offered. */
  readonly receivedVideo: string | null
  /** Closes the sheet. */
  answer(shared: boolean): void
}

interface ShareSheetProps {
  device: HostLink
  takeBack: AppLifecycle['takeBack']
}

/**
 * Renders nothing until a call over `device` opens a sheet. The call stays pending until the user
 * answers, goes back, or another sheet takes its place.
 */
export function ShareSheet({ device, takeBack }: ShareSheetProps) {
  const [sheet, setSheet] = useState<Sheet | null>(null)

  useEffect(() => {
    // Kept beside the state, since `open` outlives single renders and would see only the `sheet`
    // of the one that created it. It still holds a sheet that was answered; answering that again
    // changes nothing, as a promise settles once.
    let current: Sheet | null = null
    const open = (receivedVideo: string | null) => {
      // A new sheet replaces one that is still open.
      current?.answer(false)
      return new Promise<boolean>((resolve) => {
        current = {
          receivedVideo,
          answer(shared) {
            setSheet(null)
            resolve(shared)
          },
        }
        // Follows the `setSheet(null)` of a replaced sheet, so the new one is what remains.
        setSheet(current)
      })
    }
    const service: ShareSheetService = {
      offer: () => open(null),
      async tellReceived(path) {
        // Waits for the sheet to close; how it was closed does not matter to the caller.
        await open(path)
      },
    }
    serveHostService(shareSheetChannel, device, service)
  }, [device])

  // Going back counts as not sharing. What `takeBack` returns is the effect's clean-up, which
  // React runs when the sheet changes or closes.
  useEffect(() => (sheet ? takeBack(() => sheet.answer(false)) : undefined), [sheet, takeBack])

  if (!sheet) return null
  const { receivedVideo, answer } = sheet
  return (
    <div className={styles.shade}>
      {receivedVideo === null ? (
        <div className={styles.sheet} role="dialog" aria-label="分享模板">
          <p>分享给好友，即可解锁这个模板</p>
          <button type="button" onClick={() => answer(false)}>
            取消
          </button>
          <button type="button" onClick={() => answer(true)}>
            分享
          </button>
        </div>
      ) : (
        <div className={styles.sheet} role="dialog" aria-label="青禾">
          <p>
            视频已交给青禾
            <small>{receivedVideo}</small>
          </p>
          <button type="button" onClick={() => answer(true)}>
            返回应用
          </button>
        </div>
      )}
    </div>
  )
}
