/** The teacher's page: begins and ends live lessons, and speaks in their rooms. */

import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { type LiveLesson, liveLessons } from '#sample_server/content/live_lessons.ts'
import { idOf } from '#sample_server/ids.ts'
import { isFromOtherSite } from '#sample_server/other_sites.ts'
import { webPage } from '#sample_server/pages/layout.ts'
import type { World } from '#sample_server/world.ts'

/**
 * The last rule is needed because `display: flex` on forms and on the `div` of a row would
 * override the browser's own style for `hidden`. Its attribute selector outweighs both of those
 * selectors.
 */
const style = raw(`
  li { list-style: none; padding: 12px 0; border-bottom: 1px solid #eee }
  ul { margin: 0; padding: 0 }
  form, li div { display: flex; gap: 8px; margin-top: 8px }
  form input { flex: 1; min-width: 0 }
  .quiet b { color: #007aff }
  .talk { margin: 8px 0 0; max-height: 12em; overflow: auto }
  li [hidden] { display: none }
`)

/**
 * The server holds the state, and `show` copies it into the rows, both after each action and once
 * a second. The next poll is set only when the last one has ended, and a failed one is ignored, so
 * polling goes on after a restart of the server. `status` is an index into `states`: 2 is live.
 * Talk that has not changed is left alone, which keeps the reader's scroll position.
 */
const script = raw(`
  const states = ['', '未开始', '直播中', '已结束']
  const act = (id, body) => fetch('live/' + id, {
    method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body),
  }).then(show)
  for (const row of document.querySelectorAll('li')) {
    for (const button of row.querySelectorAll('button[value]')) {
      button.onclick = () => act(row.id, { action: button.value })
    }
    row.querySelector('form').onsubmit = (event) => {
      event.preventDefault()
      const [field] = event.target
      if (field.value) act(row.id, { action: 'say', content: field.value })
      field.value = ''
    }
  }
  async function show() {
    for (const { id, status, viewers, talk } of await (await fetch('live/state')).json()) {
      const row = document.getElementById(id)
      const isLive = status === 2
      row.querySelector('output').textContent =
        states[status] + (isLive ? '，' + viewers + ' 人在看' : '')
      row.querySelector('[value=open]').hidden = isLive
      for (const part of row.querySelectorAll('[value=close], [value=ban], form, .talk')) {
        part.hidden = !isLive
      }
      const view = row.querySelector('.talk')
      if (view.textContent === talk) continue
      view.textContent = talk
      view.scrollTop = view.scrollHeight
    }
  }
  const poll = () => show().catch(() => {}).finally(() => setTimeout(poll, 1000))
  poll()
`)

interface Order {
  readonly action: 'open' | 'close' | 'ban' | 'say'
  readonly content?: string
}

export function liveControlPages({ liveRooms }: World): Hono {
  const pages = new Hono()
  // The limit of 50 counts the entries of the room, each of which holds a list of comments, so
  // more than 50 lines can come out. The line breaks show because the text goes into a `pre`
  // element.
  const talkOf = ({ teacher }: LiveLesson) =>
    liveRooms
      .commentsOf(teacher.id)
      .slice(-50)
      .flatMap(({ content }) => content as { user_info: { nickname: string }; content: string }[])
      .map(({ user_info, content }) => `${user_info.nickname}：${content}`)
      .join('\n')

  // The markup and the script depend on each other: the `id` of a row is the lesson's id in the
  // request, and the `value` of a button is the action. The button in the form has no `value`, so
  // the script gives it no click handler and it submits the form. What belongs to a live lesson
  // starts hidden until the first state arrives.
  pages.get('/live', (context) =>
    context.html(
      webPage(
        '直播控制台',
        html`
          <style>${style}</style>
          <h1>直播控制台</h1>
          <p class="quiet">在这里以讲师的身份开播、发言和下播。一位讲师同时只能开一场直播。</p>
          <ul>
            ${liveLessons.map(
              ({ id, title, teacher }) => html`<li id="${id}">
                <b>${title}</b><br>
                <span class="quiet">${teacher.name}，<output></output></span>
                <div>
                  <button value="open">开播</button>
                  <button value="close" hidden>下播</button>
                  <button value="ban" hidden>封禁</button>
                </div>
                <pre class="talk quiet" hidden></pre>
                <form hidden>
                  <input name="content" placeholder="以${teacher.name}的身份发言" autocomplete="off">
                  <button>发言</button>
                </form>
              </li>`,
            )}
          </ul>
          <script>${script}</script>
        `,
      ),
    ),
  )

  pages.get('/live/state', ({ json }) =>
    json(
      liveLessons.map((lesson) => {
        const status = liveRooms.statusOf(lesson)
        // Rooms are found by teacher but the status by lesson. Without this check, the other
        // lessons of a teacher who is live would show the viewers and the talk of that room.
        const isLive = status === 2
        return {
          id: lesson.id,
          status,
          viewers: isLive ? liveRooms.viewerCount(lesson.teacher.id) : 0,
          talk: isLive ? talkOf(lesson) : '',
        }
      }),
    ),
  )

  pages.post('/live/:id', async ({ req, json }) => {
    // Checked before the body is read or a room is touched. A request without an Origin header
    // passes, since `isFromOtherSite` then compares the server's origin with itself.
    if (isFromOtherSite(req)) return json({ error: 'other sites may not teach' }, 403)
    const lesson = liveLessons.find(({ id }) => String(id) === req.param('id'))
    if (!lesson) return json({ error: 'there is no such lesson' }, 404)
    const { action, content = '' } = await req.json<Order>()
    const { id, name } = lesson.teacher
    if (action === 'open') liveRooms.open(lesson)
    if (action === 'close') liveRooms.close(lesson)
    if (action === 'ban') liveRooms.ban(lesson, '直播内容违规')
    // The room is named by the teacher's id as it stands, while the speaker needs a user id, which
    // `idOf` derives from it and which is passed as text.
    if (action === 'say') liveRooms.say(id, { userId: String(idOf(id)), nickname: name }, content)
    return json({})
  })
  return pages
}
