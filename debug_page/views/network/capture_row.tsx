import { sizeText, timeText } from '#debug_page/parts/amounts.ts'
import { Icon } from '#debug_page/parts/icon.tsx'
import layout from '#debug_page/parts/layout.module.css'
import styles from '#debug_page/views/network/capture_row.module.css'
import type { Capture } from '#debug_page/views/network/captures.ts'

export function CaptureRow({ capture }: { capture: Capture }) {
  const { method, url, start, end, statusCode, status, responseLength, hookConfig } = capture
  const { host, pathname } = URL.canParse(url) ? new URL(url) : { host: '', pathname: url }
  return (
    <div className={styles.row}>
      <StatusCode code={statusCode} />
      <span className={`${styles.path} ${layout.ellipsis}`} title={url}>
        {/* The end of a path tells requests apart. */}
        <bdi>{pathname}</bdi>
      </span>
      <span className={styles.amount}>
        {hookConfig && <Icon name="rules" />}
        {end === null ? '…' : `${end - start} ms`}
      </span>
      <span className={styles.method}>{method}</span>
      <span className={`${layout.ellipsis} ${layout.quiet}`}>
        {timeText(start)} {host}
      </span>
      <span className={styles.amount}>
        {status === 'Complete' && responseLength !== null && sizeText(responseLength)}
      </span>
    </div>
  )
}

export function StatusCode({ code }: { code: number | null }) {
  const kind = code === null ? 'waiting' : code < 400 ? 'good' : 'bad'
  return <span className={styles[kind]}>{code ?? '···'}</span>
}
