/**
 * The session in one live room. It reconnects after network failures, and misses no comment
 * meanwhile.
 */

import { setTimeout as wait } from 'node:timers/promises'
import type { DeviceContext } from '#host/device/device_context.ts'
import { callLiveServer, readLiveEvents } from '#host/device/native/live_client.ts'
import { type LiveInfoRecord, liveRoomErrors } from '#platform/live_room.ts'
import { PlatformException } from '#platform/standard_codec.ts'

export interface RoomEvent {
  readonly time: number
  readonly kind: 'ACTION' | 'STATUS'
  readonly signalType: string
  readonly content: object
}

interface Entry {
  readonly ticket: string
  readonly since: number
  readonly liveId: string
  readonly caption: string
  readonly beginTime: number
  readonly clipUrl: string
}

/** Milliseconds between two attempts to reconnect. */
const pause = 1_000
/** Milliseconds after which the app hears that the room cannot be reached. */
const tolerance = 10_000

export class RoomSession {
  private readonly leaving = new AbortController()
  private readonly signal: AbortSignal
  private userId = ''

  constructor(
    private readonly authorId: string,
    private readonly context: DeviceContext,
    private readonly onNews: (news: RoomEvent) => void,
    /**
     * Time of the last event received, from which on a reconnect asks; undefined on the first
     * entry.
     */
    public lastTime?: number,
  ) {
    this.signal = AbortSignal.any([this.leaving.signal, context.pageGone])
  }

  async enter(userId: string): Promise<LiveInfoRecord> {
    this.userId = userId
    const { ticket, since, liveId, caption, beginTime, clipUrl } = await this.askForEntry()
    this.lastTime = since
    void this.listen(ticket)
    return {
      live_id: liveId,
      caption,
      // The picture is a clip that has been shown again and again since the lesson began.
      video_res: `${clipUrl}#live=${beginTime}`,
      start_timestamp: beginTime,
    }
  }

  leave(): void {
    this.leaving.abort()
  }

  private async askForEntry(): Promise<Entry> {
    const { authorId, userId, lastTime: since } = this
    return callLiveServer('/rooms/enter', { authorId, userId, since }, this.context, this.signal)
  }

  private async listen(firstTicket: string): Promise<void> {
    for (let ticket: string | null = firstTicket; ticket; ticket = await this.comeBack()) {
      // The failure does not matter: the next attempt tells whether the room still exists.
      await readLiveEvents(ticket, this.context, this.signal, this.take).catch(() => {})
    }
  }

  private readonly take = (line: string) => {
    if (this.signal.aborted) return
    const news: RoomEvent = JSON.parse(line)
    this.lastTime = news.time
    this.onNews(news)
    // The user has entered on another phone. Reconnecting would end the visit there.
    if (news.signalType === 'LIVE_ALL_TICKET_INVALID') this.leave()
  }

  /** Reconnects and returns the new ticket; null when the app has left or the lesson is over. */
  private async comeBack(): Promise<string | null> {
    const lost = Date.now()
    let isTold = false
    while (!this.signal.aborted) {
      try {
        await wait(pause, undefined, { signal: this.signal })
        const { ticket } = await this.askForEntry()
        // The app has taken the room for lost, and must enter it again.
        if (isTold) this.tell('LIVE_RES_CHANGED')
        return ticket
      } catch (error) {
        if (this.signal.aborted) return null
        const code = error instanceof PlatformException ? error.code : ''
        if (code === liveRoomErrors.noSuchRoom) {
          this.tell('LIVE_CLOSED')
          return null
        }
        if (!isTold && Date.now() - lost > tolerance) {
          isTold = true
          this.tell('LIVE_LINK_ERROR', { command: 'enter', error_message: String(error) })
        }
      }
    }
    return null
  }

  private tell(signalType: string, details: object = {}): void {
    const time = Date.now()
    const content = { service_timestamp: time, ...details }
    this.onNews({ time, kind: 'STATUS', signalType, content })
  }
}
