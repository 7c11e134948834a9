import { useState } from 'react'
import { useValue } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import { KeyValues } from '#debug_page/parts/key_values.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { Segments } from '#debug_page/parts/segments.tsx'
import { Switch } from '#debug_page/parts/switch.tsx'
import { TextView } from '#debug_page/parts/text_view.tsx'
import { answerDrafts, answerRuleOf } from '#debug_page/views/network/answer.ts'
import { AnswerEditor } from '#debug_page/views/network/answer_editor.tsx'
import styles from '#debug_page/views/network/capture_detail.module.css'
import { type Capture, hasNoReply, rules, saveRule } from '#debug_page/views/network/captures.ts'
import { headerRows } from '#debug_page/views/network/request_side.tsx'

/** What the server has answered; from here a tester answers the next such requests himself. */
export function ResponseSide({ capture }: { capture: Capture }) {
  const { uuid, url, responseBody, responseHeaders } = capture
  const [part, setPart] = useState<'正文' | '头信息'>('正文')
  const [isEditing, setEditing] = useState(() => answerDrafts.has(uuid))
  const rule = answerRuleOf(url, useValue(rules))
  return (
    <section className={layout.column} aria-label="响应">
      <div className={layout.head}>
        <h2>响应</h2>
        <span className={layout.space} />
        {rule?.modifyResponse && (
          <Switch isOn={rule.enable ?? false} onChange={(enable) => saveRule({ ...rule, enable })}>
            自定应答
          </Switch>
        )}
        {!isEditing && (
          <>
            <Button icon="reply" onPress={() => setEditing(true)}>
              改写
            </Button>
            <Segments
              label="响应的部分"
              choices={['正文', '头信息']}
              chosen={part}
              onChoose={setPart}
            />
          </>
        )}
      </div>
      {isEditing ? (
        <AnswerEditor
          capture={capture}
          first={rule?.modifyResponseBody ?? responseBody ?? ''}
          onClose={() => setEditing(false)}
        />
      ) : part === '头信息' ? (
        <KeyValues rows={headerRows(responseHeaders)} />
      ) : responseBody ? (
        <TextView text={responseBody} />
      ) : responseHeaders?.['content-type']?.[0]?.startsWith('image/') ? (
        <Picture key={url} url={url} />
      ) : (
        <Empty>{emptyText(capture)}</Empty>
      )}
    </section>
  )
}

function emptyText(capture: Capture): string {
  if (hasNoReply(capture)) return '请求失败，没有收到响应'
  return capture.status === 'Complete' ? '没有文本正文' : '还没有响应'
}

/** Captures keep texts only, so the browser fetches it by itself. */
function Picture({ url }: { url: string }) {
  const [hasFailed, setFailed] = useState(false)
  if (hasFailed) return <Empty>从这台电脑打不开这张图片</Empty>
  return (
    <div className={styles.picture}>
      <img src={url} alt="响应的图片" onError={() => setFailed(true)} />
    </div>
  )
}
