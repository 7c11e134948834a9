/** The live rooms: each teacher has one, with the lesson that is on and everybody who watches it. */

import { type LiveLesson, liveLessons } from '#sample_server/content/live_lessons.ts'

export interface RoomEvent {
  readonly time: number
  readonly kind: 'ACTION' | 'STATUS'
  readonly signalType: string
  /** A list for an action, an object for a status. */
  readonly content: object
}

export interface Visit {
  readonly authorId: number
  readonly userId: string
  readonly since: number
}

interface Sender {
  readonly userId: string
  readonly nickname: string
}

interface Times {
  readonly beginTime: number
  readonly endTime: number
}

interface Room {
  /** By user: the server lets each of them in once. */
  readonly viewers: Map<string, (event: RoomEvent) => void>
  /** The latest ones of the lesson, oldest first. */
  comments: readonly RoomEvent[]
  lesson: LiveLesson | undefined
  /** The latest beginning or end of a lesson. */
  change: RoomEvent | undefined
}

const keptComments = 500
const longestLesson = 90 * 60 * 1000

export class LiveRooms {
  private readonly rooms = new Map<number, Room>()
  /** The times of lessons that their teacher has begun or ended by hand. */
  private readonly changedTimes = new Map<number, Times>()
  /** Some lessons begin and end by themselves. */
  private readonly clock = setInterval(() => this.announceChanges(), 250).unref()
  private lastTime = 0

  timesOf(lesson: LiveLesson): Times {
    const { beginTime, endTime } = this.changedTimes.get(lesson.id) ?? lesson
    return { beginTime, endTime }
  }

  /** 1 announced, 2 going on, 3 over. */
  statusOf(lesson: LiveLesson): 1 | 2 | 3 {
    const { beginTime, endTime } = this.timesOf(lesson)
    if (Date.now() < beginTime) return 1
    return Date.now() < endTime ? 2 : 3
  }

  lessonOn(authorId: number): LiveLesson | undefined {
    return liveLessons.find((lesson) => {
      return lesson.teacher.id === authorId && this.statusOf(lesson) === 2
    })
  }

  /** The lesson that is on. From now on the room keeps what a viewer on the way has to hear. */
  enter(authorId: number): LiveLesson | undefined {
    this.roomOf(authorId)
    return this.lessonOn(authorId)
  }

  /** Begins the lesson now, even if it is over. A running lesson of the same teacher ends. */
  open(lesson: LiveLesson): void {
    const now = Date.now()
    const other = this.lessonOn(lesson.teacher.id)
    if (other) this.end(other)
    // A lesson that is on is announced again, as when the teacher's phone has lost the room.
    this.roomOf(lesson.teacher.id).lesson = undefined
    this.changedTimes.set(lesson.id, { beginTime: now, endTime: now + longestLesson })
    this.announceChanges()
  }

  close(lesson: LiveLesson): void {
    this.end(lesson)
    this.announceChanges()
  }

  ban(lesson: LiveLesson, reason: string): void {
    this.end(lesson)
    this.announceChanges('LIVE_BANNED', { reason })
  }

  say(authorId: number, { userId, nickname }: Sender, content: string): void {
    const room = this.roomOf(authorId)
    const time = this.nextTime()
    const comment = {
      service_timestamp: time,
      send_time_in_ms: time,
      user_info: { userId, nickname },
      content,
    }
    const event = { time, kind: 'ACTION', signalType: 'COMMENT', content: [comment] } as const
    room.comments = [...room.comments.slice(1 - keptComments), event]
    for (const tell of room.viewers.values()) tell(event)
  }

  /**
   * Sends the viewer all events after `since`, and ends the user's visit on another phone. Returns
   * the function that unsubscribes.
   */
  subscribe({ authorId, userId, since }: Visit, tell: (event: RoomEvent) => void): () => void {
    const room = this.roomOf(authorId)
    room.viewers.get(userId)?.(this.status('LIVE_ALL_TICKET_INVALID'))
    const { change, comments } = room
    const events = change ? [...comments, change].sort((a, b) => a.time - b.time) : comments
    for (const event of events) if (event.time > since) tell(event)
    room.viewers.set(userId, tell)
    return () => {
      if (room.viewers.get(userId) === tell) room.viewers.delete(userId)
    }
  }

  commentsOf(authorId: number): readonly RoomEvent[] {
    return this.roomOf(authorId).comments
  }

  viewerCount(authorId: number): number {
    return this.roomOf(authorId).viewers.size
  }

  /** A timestamp for the next event, greater than all before. */
  nextTime(): number {
    this.lastTime = Math.max(Date.now(), this.lastTime + 1)
    return this.lastTime
  }

  stop(): void {
    clearInterval(this.clock)
  }

  private end(lesson: LiveLesson): void {
    if (this.statusOf(lesson) !== 2) return
    this.changedTimes.set(lesson.id, { ...this.timesOf(lesson), endTime: Date.now() })
  }

  private roomOf(authorId: number): Room {
    const room = this.rooms.get(authorId) ?? {
      viewers: new Map(),
      comments: [],
      lesson: this.lessonOn(authorId),
      change: undefined,
    }
    this.rooms.set(authorId, room)
    return room
  }

  private announceChanges(ending = 'LIVE_CLOSED', details: object = {}): void {
    for (const [authorId, room] of this.rooms) {
      const lesson = this.lessonOn(authorId)
      if (lesson === room.lesson) continue
      room.lesson = lesson
      if (lesson) room.comments = []
      const event = lesson ? this.status('NEW_LIVE_OPEN') : this.status(ending, details)
      room.change = event
      for (const tell of room.viewers.values()) tell(event)
    }
  }

  private status(signalType: string, details: object = {}): RoomEvent {
    const time = this.nextTime()
    return { time, kind: 'STATUS', signalType, content: { service_timestamp: time, ...details } }
  }
}
