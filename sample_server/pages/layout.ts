/** The common layout of the product's web pages, with their bridge to the app. */

import { html, raw } from 'hono/html'

/**
 * `raw` keeps the quotation marks of the font names, which `html` would otherwise escape.
 * `pre-line` on paragraphs shows the line breaks within a text without any markup.
 */
const style = raw(`
  :root { font: 16px/1.75 -apple-system, "PingFang SC", "Noto Sans CJK SC", sans-serif; color: #222 }
  body { margin: 0 auto; max-width: 44rem; padding: 20px 16px 48px; background: #fff }
  h1 { font-size: 22px; line-height: 1.4; margin: 0 0 4px }
  h2 { font-size: 17px; margin: 28px 0 4px }
  p { margin: 8px 0; white-space: pre-line }
  img { width: 100%; aspect-ratio: 2.2; object-fit: cover; border-radius: 8px; margin: 12px 0 }
  small, .quiet { color: #777; font-size: 13px }
  table { border-collapse: collapse; width: 100%; font-size: 14px }
  th, td { text-align: left; padding: 6px 8px 6px 0; border-bottom: 1px solid #eee; overflow-wrap: anywhere }
  button, input, select, textarea { font: inherit; border: 1px solid #ccc; border-radius: 8px; padding: 8px 12px; box-sizing: border-box; background: #fff }
  button { background: #007aff; border-color: #007aff; color: #fff }
`)

// The app gives its pages the object "Tovi"; another browser has none.
const bridge = raw(`
  const callApp = (method, fields) => window.Tovi?.[method](JSON.stringify(fields))
  addEventListener('load', () => callApp('setPageTitle', { title: document.title }))
`)

type Markup = ReturnType<typeof html>

/**
 * A title is a plain string and is escaped, while content made with `html` goes in as markup. The
 * bridge stands in the head because scripts in the content use `callApp`, which must exist before
 * they run. In a browser without the app's object, `callApp` does nothing, so the pages work there
 * too.
 */
export const webPage = (title: string, content: Markup) => html`<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${title}</title>
    <style>${style}</style>
    <script>${bridge}</script>
  </head>
  <body>${content}</body>
</html>`
