import { useEffect } from 'react'
import { concat, defer } from 'rxjs'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { connectionChanges, currentConnection } from '#platform/connectivity.ts'

/** Shows a toast if the phone has no network, and whenever it loses it. */
export function useOfflineToast(): void {
  useEffect(() => {
    const watching = concat(defer(currentConnection), connectionChanges).subscribe((connection) => {
      if (connection === 'none') showQToast('请检查网络连接是否正常')
    })
    return () => watching.unsubscribe()
  }, [])
}
