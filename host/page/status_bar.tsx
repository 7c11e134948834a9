/** The phone's own line above the app: the time, the network and the battery. */

import batteryIcon from 'lucide-static/icons/battery-full.svg'
import wifiIcon from 'lucide-static/icons/wifi.svg'
import offlineIcon from 'lucide-static/icons/wifi-off.svg'
import { useEffect, useState } from 'react'
import { Icon } from '#host/page/icon.tsx'
import styles from '#host/page/status_bar.module.css'

/** A drawing like the signs beside it, since only drawings can be cut out of what lies below. */
function clock(now: Date): string {
  const time = now.toLocaleTimeString('zh-CN', { hour: '2-digit', minute: '2-digit' })
  const style = 'font: 600 14px sans-serif; text-anchor: middle'
  const text = `<text x="22" y="14" style="${style}">${time}</text>`
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 44 18">${text}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}

export function StatusBar({ online }: { online: boolean }) {
  const [now, setNow] = useState(() => new Date())
  useEffect(() => {
    const untilNextMinute = 60_000 - (now.getTime() % 60_000)
    const timer = setTimeout(() => setNow(new Date()), untilNextMinute)
    return () => clearTimeout(timer)
  }, [now])

  return (
    <div className={styles.bar} aria-hidden="true">
      <Icon drawing={clock(now)} />
      <span className={styles.signs}>
        <Icon drawing={online ? wifiIcon : offlineIcon} />
        <Icon drawing={batteryIcon} />
      </span>
    </div>
  )
}
