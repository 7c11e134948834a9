/*
 * Shows one of three things for a capture: an editor for its answer, its headers, or its body. The
 * edit mode and the chosen part are local state, while drafts and rules live outside the
 * component, so an unfinished edit is found again when the capture is reopened. The shown text is
 * picked first, and only when there is none does the view fall back to a picture or a sentence
 * that explains the gap.
 */
import { useState } from 'react'
import { useValue } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty } from '#debug_page/parts/empty.tsx'
import { KeyValues } from '#debug_page/parts/key_values.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { Segments } from '#debug_page/parts/segments.tsx'
import { TextView } from '#debug_page/parts/text_view.tsx'
import { answerDrafts, answerOf, editedRule } from '#debug_page/views/network/answer.ts'
import { AnswerEditor } from '#debug_page/views/network/answer_editor.tsx'
import styles from '#debug_page/views/network/capture_detail.module.css'
import { deliveredText, hasNoReply, rules } from '#debug_page/views/network/captures.ts'
import { headerRows } from '#debug_page/views/network/request_side.tsx'
import { RuleNotes } from '#debug_page/views/network/rule_notes.tsx'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

const plainParts = ['正文', '头信息'] as const
/** The second part exists only if a rule has replaced the server's text. */
const allParts = ['正文', '服务器原文', '头信息'] as const
type Part = (typeof allParts)[number]

/** The reply that the app received. The tester can edit it for the next such requests. */
export function ResponseSide({ capture }: { capture: Capture }) {
  const { uuid, url, responseBody, responseHeaders, hookConfig } = capture
  const [part, setPart] = useState<Part>('正文')
  // A capture that still has a draft opens directly in the editor. The initialiser runs only on
  // mount.
  const [isEditing, setEditing] = useState(() => answerDrafts.has(uuid))
  // Subscribing to the rules keeps the editor's starting point in step with rules that are saved
  // or deleted elsewhere.
  const rule = editedRule(capture, useValue(rules))
  // Before completion there are no two texts to compare, so the part with the server's text is
  // offered only for a complete capture.
  const isRewritten = hookConfig?.modifyResponse && capture.status === 'Complete'
  // This text also seeds the editor when no rule exists, so pressing the edit button while the
  // server's text is shown starts from that text.
  const text = part === '服务器原文' ? responseBody : deliveredText(capture)
  return (
    <section className={layout.column} aria-label="响应">
      <div className={layout.head}>
        <h2>响应</h2>
        <span className={layout.space} />
        {!isEditing && (
          <>
            <Button icon="reply" onPress={() => setEditing(true)}>
              改写
            </Button>
            <Segments
              label="响应的部分"
              choices={isRewritten ? allParts : plainParts}
              chosen={part}
              onChoose={setPart}
            />
          </>
        )}
      </div>
      <RuleNotes capture={capture} />
      {isEditing ? (
        <AnswerEditor
          capture={capture}
          first={rule ? answerOf(rule) : (text ?? '')}
          onClose={() => setEditing(false)}
        />
      ) : part === '头信息' ? (
        <KeyValues rows={headerRows(responseHeaders)} />
      ) : text ? (
        <TextView text={text} />
      ) : responseHeaders?.['content-type']?.[0]?.startsWith('image/') ? (
        <Picture key={url} url={url} />
      ) : (
        <Empty>{emptyText(capture)}</Empty>
      )}
    </section>
  )
}

function emptyText(capture: Capture): string {
  // This case comes first, because a request without a reply would otherwise be described as still
  // waiting.
  if (hasNoReply(capture)) return capture.failure ?? '请求失败，没有收到响应'
  return capture.status === 'Complete' ? '没有文本正文' : '还没有响应'
}

/** The picture of a reply. Captures contain only texts, so the browser loads the picture itself. */
function Picture({ url }: { url: string }) {
  // The caller uses the URL as the key, so a failure is forgotten as soon as another picture is
  // shown.
  const [hasFailed, setFailed] = useState(false)
  if (hasFailed) return <Empty>从这台电脑打不开这张图片</Empty>
  return (
    <div className={styles.picture}>
      <img src={url} alt="响应的图片" onError={() => setFailed(true)} />
    </div>
  )
}
