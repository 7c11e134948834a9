/** The comments in the live room, and the draft of the user's next one. */

import { filter, firstValueFrom, fromEventPattern, map, startWith, takeUntil, timer } from 'rxjs'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LiveController } from '#app/pages/live/live_controller.ts'
import { store } from '#app/redux/store.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import type { CommentActionSignal, LiveEvent } from '#packages/tovi_live/index.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface LiveMessageModel {
  readonly isTeacher: boolean
  readonly isMe: boolean
  readonly content: string
  /** Milliseconds since 1970. */
  readonly sendTimeInMs: number
  readonly nickname: string | null
}

/** Milliseconds that the room is given to report a comment whose reply is missing. */
const reportTime = 1_000

export class LiveComments {
  /** Oldest first. */
  readonly messages = new Notifier<readonly LiveMessageModel[]>([])
  /** The text in the field. It is kept while the room is out of reach. */
  readonly draft = new Notifier('')
  /**
   * Comments of which it is not known yet whether they belong to this lesson, since all lessons of a
   * teacher share a room. Null while the lesson is on.
   */
  private unclaimed: readonly LiveMessageModel[] | null = []
  private isSending = false
  /** The beginning of the draft that was sent or is on its way, unless the user has changed it. */
  private sent = ''
  private isComposing = false

  constructor(private readonly lessonId: ServerId | undefined) {}

  readonly onLiveEvent = (event: LiveEvent): void => {
    if (event.signalType === 'NEW_LIVE_OPEN') this.holdBack()
    if (event.kind !== 'ACTION' || event.signalType !== 'COMMENT') return
    const comments = event.signals.map(messageOf)
    if (this.unclaimed) this.unclaimed = [...this.unclaimed, ...comments]
    else this.messages.value = [...this.messages.value, ...comments]
  }

  /** Holds back what is said from now on, since the room may be open for another lesson. */
  holdBack(): void {
    this.unclaimed = []
  }

  /** Shows what was held back: it was said in this lesson. */
  claim(): void {
    if (this.unclaimed?.length) this.messages.value = [...this.messages.value, ...this.unclaimed]
    this.unclaimed = null
  }

  /** Takes over the text of the field, in which an input method may be composing a word. */
  write(text: string): void {
    this.isComposing = true
    if (!text.startsWith(this.sent)) this.sent = ''
    this.draft.value = text
  }

  /** Called when no input method is composing any more. */
  settle(): void {
    this.isComposing = false
    if (!this.isSending) this.dropSent()
  }

  private dropSent(): void {
    this.draft.value = this.draft.value.slice(this.sent.length)
    this.sent = ''
  }

  /**
   * Sends the draft. The room then reports it to all viewers, also to its author. Resolves with a
   * text for the user, empty after success.
   */
  async send(): Promise<string> {
    if (this.isSending) return ''
    this.dropSent()
    const text = this.draft.value
    if (!text) return ''
    Logger.addClickEventLog(LogConstant.kPageLiveDetailSend, { lessonid: this.lessonId ?? '' })
    this.isSending = true
    this.sent = text
    const before = this.messages.value
    let failure = await LiveController.instance.comment(text)
    // Sent again, it would stand there twice.
    if (failure && (await this.isReported(text, before))) failure = ''
    this.isSending = false
    if (failure) this.sent = ''
    // An input method would lose its word if the text changed below it.
    else if (!this.isComposing || this.draft.value === text) this.dropSent()
    return failure
  }

  /** Whether the room reports the comment, of which only the reply was lost. */
  private isReported(text: string, before: readonly LiveMessageModel[]): Promise<boolean> {
    const isThere = () =>
      this.messages.value.slice(before.length).some(({ isMe, content }) => isMe && content === text)
    const changes = fromEventPattern(this.messages.listen, (_listener, forget) => forget())
    const reported = changes.pipe(
      startWith(null),
      filter(isThere),
      map(() => true),
      takeUntil(timer(reportTime)),
    )
    return firstValueFrom(reported, { defaultValue: false })
  }
}

function messageOf({ userInfo, content, sendTimeInMs }: CommentActionSignal): LiveMessageModel {
  const { liveDetail } = store.getState().collegeLiveState
  const userId = userInfo?.userId
  return {
    isTeacher: !!userId && userId === liveDetail?.lessonLiveInfo?.authorId?.toString(),
    isMe: !!userId && userId === AccountManager.instance.userId,
    content: content ?? '',
    sendTimeInMs: sendTimeInMs || Date.now(),
    nickname: userInfo?.nickname ?? null,
  }
}
