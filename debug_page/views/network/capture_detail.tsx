import { Button } from '#debug_page/parts/button.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { copyText } from '#debug_page/parts/notices.tsx'
import styles from '#debug_page/views/network/capture_detail.module.css'
import { StatusCode } from '#debug_page/views/network/capture_row.tsx'
import { RequestSide } from '#debug_page/views/network/request_side.tsx'
import { ResponseSide } from '#debug_page/views/network/response_side.tsx'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

export function CaptureDetail({ capture }: { capture: Capture }) {
  const { method, url } = capture
  return (
    <>
      <div className={styles.address}>
        <StatusCode capture={capture} />
        <b>{method}</b>
        <code title={url}>{url}</code>
        <Button kind="plain" icon="copy" label="复制网址" onPress={() => copyText(url)} />
      </div>
      <div className={layout.columns}>
        <RequestSide capture={capture} />
        <ResponseSide capture={capture} />
      </div>
    </>
  )
}
