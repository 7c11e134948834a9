/*
 * Checks the event stream of the live rooms from outside: the teacher's orders go to `/live/<id>`,
 * the phone gets a ticket from `/rooms/enter`, and a plain Node request opens the stream with it.
 * Both tests share one server, so the state of the rooms carries over, and each test opens the
 * lesson it needs.
 */
import { once } from 'node:events'
import { get, type IncomingMessage } from 'node:http'
import { expect, test } from 'vitest'
import { liveLessons } from '#sample_server/content/live_lessons.ts'
import { idOf } from '#sample_server/ids.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, phone } = await startServer()
/**
 * The id has to be text: 2100000001 becomes 5190438218800000001, which a JavaScript number can't
 * hold exactly.
 */
const userId = String(idOf(2100000001))

test('a viewer who stops reading is disconnected', async () => {
  const [lesson] = liveLessons
  const teach = (order: object) =>
    fetch(`${origin}/live/${lesson?.id}`, { method: 'POST', body: JSON.stringify(order) })
  const viewers = async () => {
    const lessons = await (await fetch(`${origin}/live/state`)).json()
    return lessons.find(({ id }: { id: number }) => id === lesson?.id).viewers
  }
  await teach({ action: 'open' })
  const entry = await phone.call('/rooms/enter', { authorId: lesson?.teacher.id, userId })
  const headers = { host: 'live.plumo.example' }
  const visit = get(`${origin}/rooms/news/${entry.data.ticket}`, { headers })
  // Nobody listens for data on `news`, so it stays paused and the server's lines pile up.
  const [news] = (await once(visit, 'response')) as [IncomingMessage]
  await expect.poll(viewers).toBe(1)

  // The system's own buffers take some megabytes before the server has to wait.
  const content = '话'.repeat(200_000)
  // Each comment has 200,000 characters, so ten unread ones exceed the limit of 2,000,000. At
  // three bytes a character, 60 comments make 36 MB, which leaves room for the system's buffers;
  // the loop ends as soon as the viewer is gone.
  for (let said = 0; said < 60 && (await viewers()) > 0; said++) {
    await teach({ action: 'say', content })
  }
  expect(await viewers()).toBe(0)
  news.destroy()
})

test('a viewer hears what has changed on the way into the room', async () => {
  const [first, second] = liveLessons.filter(({ teacher }) => teacher.id === 3101)
  const act = (id: number | undefined, action: string) =>
    fetch(`${origin}/live/${id}`, { method: 'POST', body: JSON.stringify({ action }) })
  // Opening the second lesson ends the first, yet the viewer is told only of the new one, since
  // the room announces the change once.
  const cases = [
    { change: () => act(first?.id, 'close'), signalType: 'LIVE_CLOSED' },
    { change: () => act(second?.id, 'open'), signalType: 'NEW_LIVE_OPEN' },
  ]
  for (const { change, signalType } of cases) {
    await act(first?.id, 'open')
    const entry = await phone.call('/rooms/enter', { authorId: 3101, userId })
    // The change falls between ticket and stream. Its event is later than the ticket's `since`, so
    // `subscribe` sends it before the first heartbeat.
    await change()
    const headers = { host: 'live.plumo.example' }
    const visit = get(`${origin}/rooms/news/${entry.data.ticket}`, { headers })
    const [news] = (await once(visit, 'response')) as [IncomingMessage]
    const [line] = await once(news, 'data')
    // If the chunk also holds the empty heartbeat line, `JSON.parse` skips it as whitespace.
    expect(JSON.parse(line)).toMatchObject({ signalType })
    news.destroy()
  }
})
