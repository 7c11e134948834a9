/** The comments of teacher and viewers during a live lesson. */

import { useRef, useState } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { LiveComments, LiveMessageModel } from '#app/pages/live/live_comments.ts'
import styles from '#app/pages/live/live_course_message_page.module.css'
import {
  type CollegeLiveState,
  isEnterLiveRoom,
  LiveStatus,
  liveStatusOf,
} from '#app/redux/state/college_live_state.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { timeOfDay } from '#app/utils/string_utils.ts'
import { KeyboardSpace } from '#app/widgets/keyboard_space.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { StickToEnd } from '#toolkit/stick_to_end.ts'
import { TextField } from '#toolkit/text_field.tsx'
import { unawaited } from '#toolkit/unawaited.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

interface LiveCourseMessagePageProps {
  state: CollegeLiveState
  comments: LiveComments
}

/**
 * Only a live lesson whose room has been entered gets the conversation. As the status changes, the
 * conversation is unmounted and a notice takes its place, so what must survive, such as the draft,
 * is held in LiveComments and not in these components.
 */
export function LiveCourseMessagePage({ state, comments }: LiveCourseMessagePageProps) {
  switch (liveStatusOf(state)) {
    case LiveStatus.announced:
      return <PMEmptyPage type="NoContent" title="直播未开始，暂无法留言哦～" />
    case LiveStatus.over:
      return <PMEmptyPage type="NoContent" title="直播已结束，暂无法留言哦～" />
    case LiveStatus.live:
      // Being live is not enough: comments are sent through the room, which must have been entered
      // first.
      if (isEnterLiveRoom(state)) return <Conversation comments={comments} />
      return <PMEmptyPage type="NoContent" title="未进入直播间，暂无法留言哦～" />
    default:
      return null
  }
}

function Conversation({ comments }: { comments: LiveComments }) {
  // The messages are observed here and the draft in InputRow, so typing does not redraw the list.
  const messages = useNotifier(comments.messages)
  // One object for the life of the conversation: it is attached to the scrolling element, and its
  // showEnd goes to the input row, so sending acts on the same list.
  const [end] = useState(() => new StickToEnd())
  return (
    <div className={styles.page}>
      <div ref={end.attach} className={styles.messages}>
        <div>
          <WindowedList items={messages}>{drawMessage}</WindowedList>
        </div>
      </div>
      <InputRow comments={comments} onSend={end.showEnd} />
    </div>
  )
}

/**
 * Defined once, so the list is given the same function when a message arrives.
 */
const drawMessage = (message: LiveMessageModel) => <Message message={message} />

function Message({ message }: { message: LiveMessageModel }) {
  // A teacher who is also the current user gets only the teacher's badge. With undefined React
  // leaves out data-teacher, whereas false would be written as the text "false" and still match a
  // selector for the attribute.
  const { isTeacher, isMe, content, sendTimeInMs, nickname } = message
  return (
    <div className={styles.message} data-teacher={isTeacher || undefined}>
      <p className={styles.sender}>
        {isTeacher && <img src={imgNoX('ic_teacher@3x')} alt="讲师" width={30} height={16} />}
        {isMe && !isTeacher && <img src={imgNoX('ic_me@3x')} alt="我" width={18} height={16} />}
        <span>{nickname ?? '游客'}</span>
        <time>{timeOfDay(sendTimeInMs)}</time>
      </p>
      <p className={styles.bubble}>{content}</p>
    </div>
  )
}

interface InputRowProps {
  comments: LiveComments
  onSend: () => void
}

function InputRow({ comments, onSend }: InputRowProps) {
  const draft = useNotifier(comments.draft)
  // While the field has focus, the space for the keyboard replaces the normal inset below the
  // form.
  const [hasFocus, setHasFocus] = useState(false)
  const field = useRef<HTMLInputElement>(null)

  async function send() {
    if (!draft) return
    // Called before the wait, so the list is at its end by the time the room reports the comment.
    onSend()
    const failure = await comments.send()
    // After a failure the text and the focus stay for another try. After success the field keeps
    // its focus if text is left: with "abc" sent and "abc def" typed meanwhile, " def" remains and
    // the user can go on.
    if (failure) showQToast(failure)
    else if (!comments.draft.value) field.current?.blur()
  }

  return (
    <>
      <form
        className={styles.input}
        onSubmit={(event) => {
          // The browser would otherwise submit the form itself and load a new page. The Enter key
          // and the button both arrive here.
          event.preventDefault()
          unawaited(send(), 'sending a comment')
        }}
      >
        <TextField
          ref={field}
          value={draft}
          onChanged={(text) => comments.write(text)}
          onSettled={() => comments.settle()}
          placeholder="我要发言"
          aria-label="我要发言"
          enterKeyHint="send"
          autoComplete="off"
          onFocus={() => setHasFocus(true)}
          onBlur={() => setHasFocus(false)}
        />
        {/* Keeps the focus on the field, since a closing keyboard would move the button away. */}
        <button type="submit" onMouseDown={(event) => event.preventDefault()}>
          发送
        </button>
      </form>
      {hasFocus ? <KeyboardSpace /> : <div className={styles.inset} />}
    </>
  )
}
