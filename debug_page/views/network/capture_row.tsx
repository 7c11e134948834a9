import { sizeText, timeText } from '#debug_page/parts/amounts.ts'
import { Icon } from '#debug_page/parts/icon.tsx'
import layout from '#debug_page/parts/layout.module.css'
import styles from '#debug_page/views/network/capture_row.module.css'
import { hasNoReply } from '#debug_page/views/network/captures.ts'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

export function CaptureRow({ capture }: { capture: Capture }) {
  const { method, url, start, end, status, responseLength, hookConfig } = capture
  const { host, pathname } = URL.canParse(url) ? new URL(url) : { host: '', pathname: url }
  return (
    <div className={styles.row}>
      <StatusCode capture={capture} />
      <span className={`${styles.path} ${layout.cutAtStart}`} title={url}>
        <bdi>{pathname}</bdi>
      </span>
      <span className={styles.amount}>
        {hookConfig && (
          <span title={`规则 #${hookConfig.id}`}>
            <Icon name="rules" />
          </span>
        )}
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

export function StatusCode({ capture }: { capture: Capture }) {
  const { statusCode, failure } = capture
  if (hasNoReply(capture)) {
    return (
      <span className={styles.bad} title={failure ?? ''}>
        失败
      </span>
    )
  }
  const kind = statusCode === null ? 'waiting' : statusCode < 400 ? 'good' : 'bad'
  return <span className={styles[kind]}>{statusCode ?? '···'}</span>
}
