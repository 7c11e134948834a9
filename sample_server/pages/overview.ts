/** The overview page: the accounts, the latest requests, and the switches. */

import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { accounts, smsCode } from '#sample_server/accounts.ts'
import { jsonResponse, writeJson } from '#sample_server/json.ts'
import { webPage } from '#sample_server/pages/layout.ts'
import type { World } from '#sample_server/world.ts'

/**
 * Reading and changing the switches both answer with the whole list, so `show` rebuilds it from
 * either reply. The form sends seconds as milliseconds and the chosen effect as a key: 2 seconds
 * and "refuse" become `{ path, delay: 2000, refuse: true }`. A path alone, without delay or
 * effect, is what the off button sends.
 */
const script = raw(`
  const form = document.querySelector('form')
  const list = document.querySelector('#switches')
  async function show(reply) {
    const switches = await (await reply).json()
    list.replaceChildren(...switches.map(({ path, ...effect }) => {
      const item = document.createElement('li')
      const off = document.createElement('button')
      off.textContent = '关闭'
      off.onclick = () => change({ path })
      item.append(path + ' ' + JSON.stringify(effect) + ' ', off)
      return item
    }))
  }
  const change = (body) => show(fetch('/_switches', {
    method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body),
  }))
  form.onsubmit = (event) => {
    event.preventDefault()
    const { path, delay, effect } = Object.fromEntries(new FormData(form))
    change({ path, delay: Number(delay) * 1000, [effect]: true })
  }
  show(fetch('/_switches'))
`)

/**
 * `finishedCalls` is taken out of the world once, but read at each request. New calls therefore
 * appear only as long as they are added to this same array, not to a replacement. The paths are
 * mere suggestions for the form; the field accepts others.
 */
export function overviewPages({ finishedCalls }: World, paths: readonly string[]): Hono {
  const pages = new Hono()
  pages.get('/_calls', () => jsonResponse(finishedCalls))
  // The table shows the last 30 calls, newest first. `slice` has to come before `reverse`, which
  // works in place: on the shared array itself it would turn the order round at every visit. Paths
  // and fields are escaped by `html`, so markup in a call shows as text.
  pages.get('/', (context) =>
    context.html(
      webPage(
        '示例服务器',
        html`
          <h1>示例服务器</h1>
          <p>短信验证码总是 ${smsCode}。<a href="/live">直播控制台</a></p>
          <table>
            <tr><th>手机号</th><th>邮箱</th><th>密码</th><th>说明</th></tr>
            ${accounts.map(
              ({ phone, email, password, note }) =>
                html`<tr><td>${phone}</td><td>${email}</td><td>${password}</td><td>${note}</td></tr>`,
            )}
          </table>
          <h2>开关</h2>
          <form>
            <input name="path" list="paths" required placeholder="路径" style="width: 100%">
            <datalist id="paths">${paths.map((path) => html`<option value="${path}">`)}</datalist>
            <p>
              延迟 <input name="delay" type="number" min="0" value="0" style="width: 5em"> 秒，然后
              <select name="effect">
                <option value="answer">正常回答</option>
                <option value="refuse">拒绝</option>
                <option value="drop">断开</option>
                <option value="loseReply">执行后断开</option>
              </select>
              <button>打开</button>
            </p>
          </form>
          <ul id="switches"></ul>
          <h2>最近的请求</h2>
          <table>
            ${finishedCalls
              .slice(-30)
              .reverse()
              .map(
                ({ time, path, fields, result }) =>
                  html`<tr><td>${new Date(time).toLocaleTimeString('zh-CN')}</td><td>${path}<br>
                    <small>${writeJson(fields)}</small></td><td>${result}</td></tr>`,
              )}
          </table>
          <script>${script}</script>
        `,
      ),
    ),
  )
  return pages
}
