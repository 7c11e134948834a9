/**
 * The messages between web pages and the app. Each document has a global object "Tovi", whose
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

/** The script that defines the object "Tovi", which runs at the start of each document. */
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

/** Sends a request to the document that the message came from. */
export type Ask = (request: DocumentRequest) => void

export interface FrameListener {
  onMessage(model: PlumoJsBridgeModel, ask: Ask): void
  /** Called when a page has failed to load. */
  onFailed(ask: Ask): void
}

/**
 * Listens to the messages of the documents in the frame. Returns the function that removes the
 * listener.
 */
export function listenToFrame(frame: HTMLIFrameElement, listener: FrameListener): () => void {
  const receive = ({ source, origin, data: sent }: MessageEvent<unknown>) => {
    if (source !== frame.contentWindow || !isServedByPhone(origin, frame)) return
    // Scripts of the page can send data of any form.
    const data: Partial<DocumentMessage> = Object(sent)
    const ask: Ask = (request) => frame.contentWindow?.postMessage(request, origin)
    if ('started' in data) console.log('onPageStarted')
    if ('failed' in data) listener.onFailed(ask)
    const model = 'message' in data && data.channel === channel && readMessage(data.message)
    if (!model) return
    // The data of the message are not logged, since they may be secret.
    console.log(`${channel} onMessageReceived: ${model.method}`)
    listener.onMessage(model, ask)
  }
  window.addEventListener('message', receive)
  return () => window.removeEventListener('message', receive)
}

/** Whether the phone has served the page. Messages of other pages in the frame are ignored. */
function isServedByPhone(origin: string, { src }: HTMLIFrameElement): boolean {
  return URL.canParse(origin) && new URL(origin).hostname === new URL(src).hostname
}

/** Calls a function of the page with an empty JSON object. */
export function callBack(callback: string | undefined, ask: Ask): void {
  // Anything but a plain name would be a script.
  if (/^[\w$]+(\.[\w$]+)*$/.test(callback ?? '')) ask({ callback: callback ?? '', argument: '{}' })
}

/** Null if the text cannot be parsed. */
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
