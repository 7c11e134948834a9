/** The feedback form. It keeps the text until the server has accepted it. */

import { useEffect, useId, useRef, useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/pages/mine/feedback_page.module.css'
import * as HttpService from '#app/service/network/http_service.ts'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { withNotice } from '#app/widgets/with_notice.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { TextArea } from '#toolkit/text_field.tsx'
import { cutText } from '#toolkit/text_rules.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Milliseconds for which the thanks are shown before the page closes. */
const thanksTime = 2000
const longestFeedback = 500
/**
 * The notice is built from the same constant as the limit, so the two cannot drift apart.
 */
const lengthRule = withNotice(cutText(longestFeedback), `反馈意见最多${longestFeedback}字`)

export default function FeedbackPage() {
  const { close } = useRoute()
  const field = useRef<HTMLTextAreaElement>(null)
  const fieldId = useId()
  const [text, setText] = useState('')
  const [isSubmitted, setSubmitted] = useState(false)
  // Runs once after mounting; preventScroll keeps the browser from moving the page to the field.
  useEffect(() => field.current?.focus({ preventScroll: true }), [])

  // Locks the form, sends the text, then either closes the page or unlocks the form. An empty text
  // stops before the lock, so the form stays editable.
  async function submit() {
    if (!text) return showQToast('请输入内容', { position: 'center' })
    // Set before the request, so that a second tap cannot send the text twice and the field cannot
    // change while it is on its way.
    setSubmitted(true)
    field.current?.blur()
    const { failure } = await HttpService.submitFeedback(text)
    if (!failure) {
      showQToast('提交成功', { position: 'center', duration: thanksTime })
      // The form stays locked during these two seconds, as isSubmitted is not reset after a
      // success. The toast lasts equally long.
      setTimeout(close, thanksTime)
    } else {
      // A user who believes that it has failed sends it again.
      const said = failure.isReplyLost ? '未收到服务器回复，反馈可能已提交' : failure.message
      showQToast(said, { position: 'center' })
      // Makes the field and the button usable again; the text is untouched, so the user can resend
      // it without retyping.
      setSubmitted(false)
    }
  }

  return (
    <QNavigationBar title="意见反馈">
      <div className={styles.page}>
        <label className={styles.box} htmlFor={fieldId}>
          <TextArea
            id={fieldId}
            ref={field}
            className={styles.text}
            value={text}
            onChanged={setText}
            rule={lengthRule}
            readOnly={isSubmitted}
            placeholder="期待您的反馈意见"
            aria-label="反馈意见"
          />
        </label>
        <PMActionButton
          title="提交反馈"
          height={44}
          fontSize={16}
          disable={isSubmitted}
          onPressed={() => unawaited(submit(), 'sending feedback')}
        />
      </div>
    </QNavigationBar>
  )
}
