/**
 * The messages between web pages and the app: each document has the global object "Tovi", whose
 * methods take a JSON text.
 */

import type { DocumentMessage, DocumentRequest, WebPageOptions } from '#platform/web_pages.ts'

/** A message of a web page. */
export interface PlumoJsBridgeModel {
  readonly method: string
  /** The function of the page that gets the result. */
  readonly callback?: string
  readonly message: Readonly<Record<string, unknown>>
}

const channel = 'PlumoToviChannel'
const methods = ['setSlideBack', 'setPageTitle', 'submitData']

/** What makes the object "Tovi", in each document anew. */
function getOnStartInjectJs(): string {
  const entries = methods.map((name) =>
    [
      ` ${name} : function(objStr){`,
      '                  var obj = JSON.parse(objStr);',
      `                  obj["_method"] = "${name}";`,
      `                  ${channel}.postMessage(JSON.stringify(obj));`,
      '                } ',
    ].join('\n'),
  )
  return `Tovi = {${entries.join(',')}}`
}

export const webPageOptions = (): WebPageOptions => ({
  channel,
  startScript: getOnStartInjectJs(),
  appOrigin: location.origin,
})

/** Asks something of the document that has sent the message. */
export type Ask = (request: DocumentRequest) => void

export interface FrameListener {
  onMessage(model: PlumoJsBridgeModel, ask: Ask): void
  /** A page did not come. */
  onFailed(ask: Ask): void
}

/**
 * Listens to the documents that the phone shows in the frame. Returns the function that ends it.
 */
export function listenToFrame(frame: HTMLIFrameElement, listener: FrameListener): () => void {
  const receive = ({ source, origin, data: sent }: MessageEvent<unknown>) => {
    if (source !== frame.contentWindow || !isServedByPhone(origin, frame)) return
    // The page's own scripts can send anything.
    const data: Partial<DocumentMessage> = Object(sent)
    const ask: Ask = (request) => frame.contentWindow?.postMessage(request, origin)
    if ('started' in data) console.log('onPageStarted')
    if ('failed' in data) listener.onFailed(ask)
    const model = 'message' in data && data.channel === channel && readMessage(data.message)
    if (!model) return
    // Without what it carries, which may be secret.
    console.log(`${channel} onMessageReceived: ${model.method}`)
    listener.onMessage(model, ask)
  }
  window.addEventListener('message', receive)
  return () => window.removeEventListener('message', receive)
}

/** A frame may also show pages that the phone does not serve; their messages do not count. */
function isServedByPhone(origin: string, { src }: HTMLIFrameElement): boolean {
  return URL.canParse(origin) && new URL(origin).hostname === new URL(src).hostname
}

/** Calls a function of the page with the text of an empty object. */
export function callBack(callback: string | undefined, ask: Ask): void {
  // Anything but a plain name would be a script.
  if (/^[\w$]+(\.[\w$]+)*$/.test(callback ?? '')) ask({ callback: callback ?? '', argument: '{}' })
}

/** Null where it cannot be parsed. */
function readMessage(text: string): PlumoJsBridgeModel | null {
  const message = parseObject(text)
  const { _method: method, callback } = message
  if (typeof method !== 'string') return null
  if (callback == null) return { method, message }
  return typeof callback === 'string' ? { method, callback, message } : null
}

function parseObject(text: string): Readonly<Record<string, unknown>> {
  try {
    return Object(JSON.parse(text))
  } catch {
    return {}
  }
}
