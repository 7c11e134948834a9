/** Intercepts one captured request: records it, applies the rule that matches, and throttles it. */

import type { HeaderLists, HookConfig } from '#packages/q_debug_tools/contract.ts'
import { failureText } from '#packages/q_debug_tools/src/http/httparchive/failure_text.ts'
import type { HttpArchive } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpHookLocalService } from '#packages/q_debug_tools/src/http/httphook/http_hook_local_service.ts'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { files } from '#platform/files.ts'
import type {
  HttpCallOptions,
  HttpClient,
  HttpProgress,
  HttpReply,
  HttpRequest,
} from '#platform/http.ts'

type Sign = (request: HttpRequest) => Promise<HttpRequest>

/**
 * Signs a request again after a rule has changed it, since the server would refuse the old
 * signature.
 */
let signAnew: Sign = async (request) => request

/**
 * The signer is shared by all requests, and the last call wins. Until the first call, changed
 * requests are sent as they are.
 */
export function signChangedRequests(sign: Sign): void {
  signAnew = sign
}

/** In bytes. Of a longer text in a file, only the length is recorded. */
const longestFileText = 2_000_000

/** Sends the request with `send`, and rejects like that. */
export async function sendHooked(
  send: HttpClient,
  request: HttpRequest,
  options: HttpCallOptions = {},
): Promise<HttpReply> {
  // Looked up once, so the record names the same rule that the exchange applies, even if another
  // would match by the time the reply comes.
  const rule = HttpHookController.instance.ruleFor(request.url)
  const record = startRecord(request, rule)
  try {
    return await exchange(send, request, options, rule, record)
  } catch (error) {
    // Covers every step of the exchange, including signing and throttling. The status stays at the
    // step reached: a failure during the slowed download leaves "Waiting".
    record({ end: Date.now(), failure: failureText(error) })
    throw error
  }
}

/**
 * Runs in a fixed order: change the request, slow the upload, send, replace the response, slow the
 * download. The caller gets the reply only after the last delay, as on a slow network.
 */
async function exchange(
  send: HttpClient,
  request: HttpRequest,
  options: HttpCallOptions,
  rule: HookConfig | null,
  record: (changes: Partial<HttpArchive>) => void,
): Promise<HttpReply> {
  const throttle = HttpThrottleController.instance
  // Only the request that is sent changes; the record keeps the app's own URL and body.
  const changed = await changedRequest(request, rule)
  // Measured after the change, so that the throttle counts the bytes that are really sent.
  const upload = await bodyLength(changed)
  await throttle.doUpTask(upload, passing('send', upload, options))
  const reply = await send(changed, besideThrottle(options)).catch((error) => {
    debugPrint(`openUrl error: ${error}`)
    throw error
  })

  const responseHeaders = headerLists(reply.headers)
  // Recorded before the download is slowed, so the status code can be seen while the body is still
  // under way.
  record({
    status: 'Waiting',
    statusCode: reply.status,
    end: Date.now(),
    responseHeaders,
    requestConnectInfo: reply.connection,
    responseConnectInfo: reply.connection,
  })
  // Only a reply from 200 to 299 is looked for in the file. With 404, the body is taken from the
  // reply even if `saveAs` is set.
  const hasSaved = reply.status >= 200 && reply.status <= 299
  const file = (hasSaved && request.saveAs) || null
  const received = file ? await savedBody(file, isText(responseHeaders)) : bodyOf(reply.body)
  // Null means that no rule replaces the body. An empty replacement is an array of length 0, which
  // is still truthy and so is applied below.
  const replacement = rule?.modifyResponse ? encode(rule.modifyResponseBody) : null
  if (file && replacement) await files.write(file, replacement)

  // The delay follows what the app receives, the record what the server sent: if 20 bytes replace
  // 5000, the throttle passes 20 and `responseLength` is 5000.
  const download = replacement?.length ?? received.length
  await throttle.doDownTask(download, passing('receive', download, options))
  // Keeps the server's body, not the replacement, which `deliveredText` takes from the recorded
  // rule.
  record({
    status: 'Complete',
    end: Date.now(),
    responseLength: received.length,
    responseBody: isText(responseHeaders) ? received.bytes : null,
    throttleConfig: throttle.throttle.value,
  })
  // With a file, the replacement has already been written there, so the reply stays as it is.
  return replacement && !file ? { ...reply, body: replacement } : reply
}

/** Returns the function that updates the record. */
function startRecord(request: HttpRequest, hookConfig: HookConfig | null) {
  // The closure holds the newest state. Each change is merged into a new object under the same
  // uuid, by which the list page finds it again.
  const controller = HttpHookController.instance
  const requestHeaders = headerLists(request.headers ?? [])
  let archive: HttpArchive = {
    uuid: crypto.randomUUID(),
    status: 'Connecting',
    method: request.method.toUpperCase(),
    url: request.url,
    start: Date.now(),
    end: null,
    statusCode: null,
    responseLength: null,
    requestHeaders,
    requestBody: isText(requestHeaders) ? (request.body ?? null) : null,
    responseHeaders: null,
    responseBody: null,
    hookConfig,
    throttleConfig: null,
    requestConnectInfo: null,
    responseConnectInfo: null,
    failure: null,
  }
  controller.addArchive(archive)
  return (changes: Partial<HttpArchive>) => {
    archive = { ...archive, ...changes }
    controller.updateArchive(archive)
  }
}

/**
 * If a rule maps to both a remote URL and the phone, the phone wins, because its URL is set last;
 * `effectsOf` describes it the same way.
 */
async function changedRequest(request: HttpRequest, rule: HookConfig | null): Promise<HttpRequest> {
  if (!rule) return request
  let { url } = request
  if (rule.mapRemote) {
    debugPrint(`map remote: ${request.url} >>> ${rule.mapRemoteUrl}`)
    url = rule.mapRemoteUrl ?? ''
  }
  if (rule.mapLocal) {
    debugPrint(`map local: ${request.url} >>> config#${rule.id}`)
    url = HttpHookLocalService.instance.uriOf(rule.id)
  }
  // The file must go when the body is replaced, since `bodyLength` prefers a file and would
  // measure the old content.
  const changed = rule.modifyRequest
    ? { ...request, url, body: encode(rule.modifyRequestBody), bodyFile: null }
    : { ...request, url }
  // A request that the phone answers needs no new signature, nor does one whose rule changes only
  // the response.
  const isForServer = !rule.mapLocal && (rule.mapRemote || rule.modifyRequest)
  return isForServer ? signAnew(changed) : changed
}

const encode = (text: string | null) => new TextEncoder().encode(text ?? '')

/**
 * A file takes precedence over the body in memory; one without any info counts as 0 bytes.
 */
async function bodyLength({ body, bodyFile }: HttpRequest): Promise<number> {
  return bodyFile ? ((await files.info(bodyFile))?.size ?? 0) : (body?.length ?? 0)
}

const bodyOf = (bytes: Uint8Array) => ({ length: bytes.length, bytes })

/** The body that the phone has saved in a file, so that it did not pass through the page. */
async function savedBody(file: string, isWanted: boolean) {
  // The length is known even if the content is not read: a text of 2,000,000 bytes is still read,
  // one byte more leaves `bytes` null.
  const length = (await files.info(file))?.size ?? 0
  const isRead = isWanted && length <= longestFileText
  return { length, bytes: isRead ? await files.read(file) : null }
}

/** Reports the progress of a body in the throttle to the caller. */
function passing(
  direction: HttpProgress['direction'],
  total: number,
  { signal, onProgress }: HttpCallOptions,
) {
  return {
    signal,
    onPassed: (done: number) => onProgress?.({ id: '', direction, done, total }),
  }
}

/** Leaves out the real progress in a direction that is throttled, where the throttle reports it. */
function besideThrottle({ signal, onProgress }: HttpCallOptions): HttpCallOptions {
  // Absent options are left out rather than set to undefined.
  return {
    ...(signal && { signal }),
    ...(onProgress && {
      onProgress: (progress: HttpProgress) => {
        // Asked at each report, so switching the throttle during a transfer takes effect at once.
        const isSlowed = HttpThrottleController.instance.isLimited(progress.direction)
        if (!isSlowed) onProgress(progress)
      },
    }),
  }
}

/** Collects the headers under lower-case names, since case has no meaning in them. */
function headerLists(headers: HttpReply['headers']): HeaderLists {
  // Repeated headers keep their order: "Set-Cookie: a" and "set-cookie: b" become one entry with
  // the list a, b.
  const lists = new Map<string, string[]>()
  for (const [name, value] of headers) {
    const key = name.toLowerCase()
    lists.set(key, [...(lists.get(key) ?? []), value])
  }
  return Object.fromEntries(lists)
}

/**
 * Decides whether a body is recorded. "text/html" and "application/json; charset=utf-8" pass; a
 * missing content type does not. Needs the lower-case names from `headerLists`.
 */
const isText = (headers: HeaderLists) =>
  /^\s*(text\/|[^/]+\/json\s*(;|$))/i.test(headers['content-type']?.[0] ?? '')
