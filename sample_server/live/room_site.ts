/** The API of the live rooms: entering, the event stream, comments and recordings. */

import type { Hono } from 'hono'
import { stream } from 'hono/streaming'
import { users } from '#sample_server/accounts.ts'
import {
  answerCalls,
  type Call,
  type Endpoints,
  idField,
  numberField,
  Refusal,
  textField,
} from '#sample_server/calls.ts'
import { longClipCover, videoFile } from '#sample_server/content/media.ts'
import { idOf, numberOf } from '#sample_server/ids.ts'
import { recordingOf } from '#sample_server/live/recordings.ts'
import type { Visit } from '#sample_server/live/rooms.ts'
import { randomToken } from '#sample_server/tokens.ts'
import type { World } from '#sample_server/world.ts'

/** The heartbeat in milliseconds; a phone that receives none takes the connection for broken. */
const heartbeat = 4_000
/** The lifetime of an entry ticket in milliseconds; a phone uses it at once. */
const ticketLifetime = 60_000

/** In characters. */
const longestComment = 500

/**
 * In characters, far more than a lesson's kept comments. A viewer who has so much unread has stopped
 * reading; a phone that wakes up again enters anew and is told what it has missed.
 */
const mostUnread = 2_000_000

export function liveRoomSite(world: World): Hono {
  const { liveRooms } = world
  const tickets = new Map<string, Visit>()

  const endpoints: Endpoints = {
    /**
     * Issues an entry ticket. With "since", the stream begins with the events that the phone has
     * missed.
     */
    '/rooms/enter': (call) => {
      const authorId = idField(call, 'authorId')
      const { userId } = senderOf(call)
      const lesson = liveRooms.enter(authorId)
      if (!lesson) throw new Refusal(404, '直播间不存在')
      const ticket = randomToken()
      const since = numberField(call, 'since', liveRooms.nextTime())
      tickets.set(ticket, { authorId, userId, since })
      setTimeout(() => tickets.delete(ticket), ticketLifetime).unref()
      const { beginTime } = liveRooms.timesOf(lesson)
      return {
        ticket,
        since,
        liveId: `${idOf(lesson.id)}-${beginTime}`,
        caption: lesson.title,
        beginTime,
        clipUrl: videoFile(lesson.id, longClipCover).videoUrl,
      }
    },

    '/rooms/comment': (call) => {
      const authorId = idField(call, 'authorId')
      if (!liveRooms.lessonOn(authorId)) throw new Refusal(404, '直播间不存在')
      const content = textField(call, 'content')
      if ([...content].length > longestComment) {
        throw new Refusal(400, `留言最多${longestComment}字`)
      }
      liveRooms.say(authorId, senderOf(call), content)
      return {}
    },

    '/recordings': (call) => {
      const clipUrl = recordingOf(textField(call, 'liveId'))
      if (!clipUrl) throw new Refusal(404, '回放不存在')
      return { clipUrl }
    },
  }

  const site = answerCalls(endpoints, (data) => ({ data }), world)

  /** One event a line, for as long as the phone is connected; empty lines are heartbeats. */
  site.get('/rooms/news/:ticket', (context) => {
    const ticket = tickets.get(context.req.param('ticket'))
    if (!ticket) return context.notFound()
    context.header('content-type', 'application/x-ndjson')
    return stream(context, async (news) => {
      let unread = 0
      const write = (line: string) => {
        unread += line.length
        if (unread > mostUnread) news.abort()
        else void news.write(`${line}\n`).then(() => (unread -= line.length))
      }
      const leave = liveRooms.subscribe(ticket, (event) => write(JSON.stringify(event)))
      const beat = setInterval(write, heartbeat, '')
      write('')
      await new Promise<void>((resolve) => news.onAbort(resolve))
      clearInterval(beat)
      leave()
    })
  })
  return site
}

/** The user's identity is covered by the phone's signature. */
function senderOf(call: Call) {
  const userId = textField(call, 'userId')
  const user = users.find(({ id }) => id === numberOf(userId))
  if (!user) throw new Refusal(401, '请先登录')
  return { userId, nickname: user.name }
}
