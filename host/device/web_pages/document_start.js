/**
 * The user script that runs at the start of every web document that the app shows. It is sent as
 * text, so it must not use anything from outside itself.
 *
 * @param {{ appOrigin: string, channel: string, openPath: string }} settings
 */
// biome-ignore lint/correctness/noUnusedVariables: called by the text that is put behind it
function startDocument({ appOrigin, channel, openPath }) {
  const tell = (/** @type {object} */ message) => parent.postMessage(message, appOrigin)
  tell({ started: true })
  Reflect.set(window, channel, {
    postMessage: (/** @type {string} */ message) => tell({ channel, message }),
  })

  addEventListener('message', ({ source, origin, data }) => {
    if (source !== parent || origin !== appOrigin) return
    if (data.reload) location.reload()
    if (typeof data.callback === 'string') callFunction(data.callback, data.argument)
  })

  // In the frame, links to other sites lead to the reverse proxy of that site. Nothing is added to
  // the browser's history, since "back" is to leave the page.
  const go = (/** @type {URL} */ { href, origin }) =>
    location.replace(
      origin === location.origin ? href : `${openPath}?url=${encodeURIComponent(href)}`,
    )
  window.open = (address = '') => {
    go(new URL(address, document.baseURI))
    return null
  }
  addEventListener('click', (event) => {
    const { defaultPrevented, button, target } = event
    const link = target instanceof Element && target.closest('a[href]')
    if (defaultPrevented || button !== 0 || !(link instanceof HTMLAnchorElement)) return
    const isWithinPage = link.hash !== '' && link.href.split('#')[0] === location.href.split('#')[0]
    if (isWithinPage || !/^https?:$/.test(link.protocol)) return
    event.preventDefault()
    go(new URL(link.href))
  })

  /** @type {(name: string, argument: string) => void} */
  function callFunction(name, argument) {
    const path = name.split('.')
    const method = path.pop() ?? ''
    const owner = path.reduce((/** @type {any} */ object, key) => object?.[key], window)
    owner?.[method]?.(argument)
  }
}
