/**
 * How a web page in a frame speaks with the app. A phone gives its web pages the object "Tovi"; in a
 * frame they post the same texts to the window around them, and hear from there of the end.
 */

/** A message of a web page. */
export interface PlumoJsBridgeModel {
  readonly method: string
  /** The function of the page that wants to hear of the end. */
  readonly callback?: string
  readonly message: Readonly<Record<string, unknown>>
}

const channel = 'PlumoToviChannel'

/** Listens to pages of the frame's first site, and to no others. Returns what ends it. */
export function listenToFrame(
  frame: HTMLIFrameElement,
  onMessage: (model: PlumoJsBridgeModel) => void,
): () => void {
  const { origin } = new URL(frame.src)
  const receive = ({ source, origin: sender, data }: MessageEvent<unknown>) => {
    if (source !== frame.contentWindow || sender !== origin) return
    const model = readMessage(data)
    if (!model) return
    // Without what it carries, which may be secret.
    console.log(`${channel} onMessageReceived: ${model.method}`)
    onMessage(model)
  }
  window.addEventListener('message', receive)
  return () => window.removeEventListener('message', receive)
}

/** Calls a function of the page; the page knows it by the name that it has sent. */
export function callBack(frame: HTMLIFrameElement, callback: string): void {
  const { origin } = new URL(frame.src)
  frame.contentWindow?.postMessage({ channel, callback, argument: '{}' }, origin)
}

/** Null for what other scripts post, and for what nobody can read. */
function readMessage(data: unknown): PlumoJsBridgeModel | null {
  if (!(data instanceof Object && 'channel' in data && 'message' in data)) return null
  if (data.channel !== channel || typeof data.message !== 'string') return null
  const message = parseObject(data.message)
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
