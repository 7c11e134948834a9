/** Calls to the app's server. They never reject: the answer holds either data or a failure. */

import * as QLog from '#app/utils/q_log.ts'
import {
  HttpManager,
  NetworkError,
  type NetworkFields,
  type NetworkRequest,
  type NetworkResponse,
} from '#packages/plumo_network/index.ts'
import { type JsonMap, list, object, text } from '#toolkit/json_reader.ts'
import { writeJson } from '#toolkit/json_text.ts'

export type Answer<T> =
  | {
      readonly data: T
      readonly failure?: undefined
      /** Set if the data are a stored copy: the failure of the request for newer data. */
      readonly outdatedBy?: ServerFailure
    }
  | { readonly data?: undefined; readonly failure: ServerFailure; readonly outdatedBy?: undefined }

export interface ServerFailure {
  /** A text for the user. */
  readonly message: string
  /** Whether no reply has come: there is no network, or the server does not answer. */
  readonly offline: boolean
  /** Whether the server may have carried out the call, and only its reply was lost. */
  readonly isReplyLost?: boolean
  /** The server's refusal, for callers that know its codes. */
  readonly refusal?: NetworkResponse
  /** What has come in place of a reply, such as an HTTP error. */
  readonly response?: NetworkResponse
}

/**
 * Called with the stored copy of the last reply, if there is one, before the answer. If the reply
 * has not changed since, the answer holds the same objects.
 */
export type OnCopy<T> = ((copy: T) => void) | undefined

interface AskOptions<T>
  extends Pick<NetworkRequest, 'customHost' | 'cacheOptions' | 'failsOffline' | 'repeatable'> {
  readonly cookies?: NetworkFields['cookies']
  readonly onCopy?: OnCopy<T>
  /** Accepts the data of a reply whatever its result code is. */
  readonly anyResult?: boolean
  /** Cancels the request. */
  readonly signal?: AbortSignal
}

/** For calls that a user is waiting for: without a network they fail at once. */
export const tapped = { failsOffline: true }

export const cached = { cacheOptions: { memoryEnable: true, storageEnable: true } }

/** For calls that change something on the server, but do no harm when they are repeated. */
export const repeatable = { repeatable: true }
/** For calls that must not reach the server twice, even if the first reply was lost. */
export const unrepeatable = { repeatable: false }

/**
 * Reads the "data" of the reply; a reply without data is a failure. The call may be repeated unless
 * it says `unrepeatable`.
 */
export function ask<T>(
  path: string,
  body: JsonMap,
  read: (data: JsonMap) => T,
  options?: AskOptions<NonNullable<T>>,
): Promise<Answer<NonNullable<T>>> {
  const readData = (reply: JsonMap) => {
    const data = object(reply, 'data', read)
    if (data == null) throw new TypeError('the reply has no data')
    return data
  }
  return askForReply(path, body, readData, options)
}

/** For changes on the server whose reply holds no data. */
export const order = (
  path: string,
  body: JsonMap,
  repetition: typeof unrepeatable | typeof repeatable,
): Promise<Answer<void>> => askForReply(path, body, () => {}, { ...tapped, ...repetition })

/** Reads the whole JSON object of the reply. */
export async function askForReply<T>(
  path: string,
  body: JsonMap,
  read: (reply: JsonMap) => T,
  { cookies = {}, onCopy, anyResult = false, signal, ...options }: AskOptions<T> = {},
): Promise<Answer<T>> {
  if (signal?.aborted) return { failure: cancelled }
  const request = { path, fields: { body, cookies }, ...repeatable, ...options }
  const cancel = () => HttpManager.instance.cancelRequest(request)
  let copy: { readonly reply: string; readonly answer: Answer<T> } | undefined
  const showCopy = (response: NetworkResponse) => {
    const answer = answerOf(path, response, read, anyResult)
    if (answer.failure || signal?.aborted) return
    copy = { reply: writeJson(response.map), answer }
    onCopy?.(answer.data)
  }
  let latest: { readonly response: NetworkResponse; readonly answer: Answer<T> } | undefined
  const answerIn = (response: NetworkResponse): Answer<T> => {
    if (latest?.response === response) return latest.answer
    const shown = copy
    const isSame = shown && shown.reply === writeJson(response.map)
    latest = { response, answer: isSame ? shown.answer : answerOf(path, response, read, anyResult) }
    return latest.answer
  }
  signal?.addEventListener('abort', cancel)
  try {
    const response = await HttpManager.instance.request(request, {
      isReadable: (reply) => !answerIn(reply).failure,
      ...(onCopy && { cacheResponseCallBack: showCopy }),
    })
    if (signal?.aborted) return { failure: cancelled }
    const answer = answerIn(response)
    const { standsInFor } = response
    if (!standsInFor || answer.failure) return answer
    return { ...answer, outdatedBy: failureOf(standsInFor) }
  } catch (error) {
    QLog.e(`${path} cannot be asked: ${error}`)
    return { failure: serverFault }
  } finally {
    signal?.removeEventListener('abort', cancel)
  }
}

export const serverFault: ServerFailure = { message: '服务异常，请稍后重试', offline: false }
const cancelled: ServerFailure = { message: '请求取消', offline: false }

/** For callers that pass a failure on by throwing. */
export const errorOf = ({ message, offline, refusal }: ServerFailure) =>
  new NetworkError(offline ? -1 : (refusal?.code ?? null), message)

/** The text of an error for the user. Only network errors have one of their own. */
export const userTextOf = (error: unknown): string =>
  error instanceof NetworkError ? error.message : serverFault.message

/** A result code of -1 stands for no reply; an HTTP error has its status as the code. */
function failureOf(response: NetworkResponse): ServerFailure {
  const { resultCode, isReplyLost } = response
  return resultCode === -1
    ? { message: '网络连接失败，请检查网络', offline: true, isReplyLost, response }
    : { ...serverFault, isReplyLost, response }
}

function answerOf<T>(
  path: string,
  response: NetworkResponse,
  read: (reply: JsonMap) => T,
  anyResult: boolean,
): Answer<T> {
  const { map, resultCode, isError, success, data } = response
  if (isError || !map) {
    QLog.w(`${path} is not answered: ${response.message}`)
    return { failure: failureOf(response) }
  }
  const refused = () => {
    const said = map.msg ?? map.error_msg
    const message = typeof said === 'string' && said !== '' ? said : serverFault.message
    QLog.w(`${path} is refused with ${resultCode}: ${message}`)
    return { failure: { message, offline: false, refusal: response } }
  }
  // Replies with data but without a result code are accepted.
  if (!success && (data === null || (resultCode !== 0 && !anyResult))) return refused()
  try {
    return { data: read(map) }
  } catch (error) {
    QLog.e(`the reply to ${path} cannot be read: ${error}`)
    return success || resultCode === 0 ? { failure: serverFault } : refused()
  }
}

export interface CursorPage<T> {
  readonly items: readonly T[]
  /** Where the next page starts: "no_more" after the last one. */
  readonly pCursor: string
}

export const cursorPage =
  <T>(read: (map: JsonMap) => T) =>
  (data: JsonMap): CursorPage<T> => ({
    items: list(data, 'dataList', read) ?? [],
    pCursor: text(data, 'pcursor') ?? 'no_more',
  })
