/** The captcha page; it hands its token to the app. */

import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { webPage } from '#sample_server/pages/layout.ts'
import { randomToken } from '#sample_server/tokens.ts'
import type { World } from '#sample_server/world.ts'

const thumb = 'width: 64px; height: 46px; border: 0; border-radius: 8px; background: #007aff'
// A browser drops a whole rule if it does not know one of its selectors.
const style = raw(`
  #slider { appearance: none; width: 100%; height: 48px; margin: 0; padding: 0; background: #eff2f5 }
  #slider::-webkit-slider-thumb { appearance: none; ${thumb} }
  #slider::-moz-range-thumb { ${thumb} }
`)

/**
 * The change event comes when the slider is let go, and anything short of the maximum springs back
 * to 0. The slider is then disabled, so that the page sends its captcha only once. The request
 * goes to the page's own path, which the POST route below answers, and `callApp` comes from the
 * bridge in `webPage`.
 */
const script = raw(`
  const slider = document.querySelector('input')
  const hint = document.querySelector('output')
  slider.addEventListener('change', async () => {
    if (slider.value !== slider.max) {
      slider.value = 0
      return
    }
    slider.disabled = true
    const reply = await fetch(location.pathname, { method: 'POST' })
    if (!reply.ok) {
      hint.textContent = '验证已过期，请返回重试'
      return
    }
    const { token } = await reply.json()
    hint.textContent = '验证通过'
    callApp('submitData', { type: 'captcha', data: { token } })
  })
`)

export function captchaPages({ captchas, captchaProofs }: World): Hono {
  const pages = new Hono()
  pages.get('/captcha/:id', (context) =>
    context.html(
      webPage(
        '安全验证',
        html`
          <style>${style}</style>
          <h1>请完成安全验证</h1>
          <p><label for="slider">按住滑块，拖动到最右边</label></p>
          <input id="slider" type="range" min="0" max="100" value="0">
          <p><output class="quiet"></output></p>
          <script>${script}</script>
        `,
      ),
    ),
  )
  pages.post('/captcha/:id', ({ req, json }) => {
    // `delete` is true only while the id is still there, so checking and using up a captcha are
    // one step. A second request for the same id gets 404, and the page then asks the user to go
    // back and try again.
    if (!captchas.delete(req.param('id'))) return json({ error: 'unknown captcha' }, 404)
    const token = randomToken()
    // Recorded before the reply leaves, so that the token is already known when the app comes back
    // with it.
    captchaProofs.add(token)
    return json({ token })
  })
  return pages
}
