/** Formats captured requests for the phone's own pages. */

import type { HeaderLists } from '#packages/q_debug_tools/contract.ts'
import {
  decodeBody,
  type HttpArchive,
} from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import { effectsOf } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { parsedJson, toJson } from '#packages/q_debug_tools/src/http/json_text.ts'

/**
 * Pads to at least two digits and never cuts: 7 becomes "07" and 2021 stays as it is.
 */
const twoNum = (number: number) => String(number).padStart(2, '0')

/** The milliseconds are not padded: 45 of them end in ".45". */
export function getTimeStr(time: Date): string {
  // Hours are those of the phone's time zone, not UTC.
  const parts = [time.getHours(), time.getMinutes(), time.getSeconds()].map(twoNum)
  return `${parts.join(':')}.${time.getMilliseconds()}`
}

export function getDateTimeStr(time: Date): string {
  // `getMonth` counts from 0, hence the 1. 5 March 2021 gives "2021.03.05", as the padding leaves
  // the year alone.
  const date = [time.getFullYear(), time.getMonth() + 1, time.getDate()].map(twoNum)
  return `${date.join('.')}-${getTimeStr(time)}`
}

/** A line with the request, its result and its size. */
export function summary(archive: HttpArchive): string {
  const { statusCode, method, start, end, responseLength } = archive
  // While a request is running, `end` is null and the difference is far below zero; the lower
  // bound turns it into 0ms.
  const duration = Math.max(0, (end ?? 0) - start)
  // An unknown length counts as 0, and 1536 bytes give "1.500".
  const kilobytes = ((responseLength ?? 0) / 1024).toFixed(3)
  const time = getTimeStr(new Date(start))
  return `${statusCode} / ${method} / ${time} / ${duration}ms / ${kilobytes}KB`
}

/**
 * The rule that has changed the request, or the reason of its failure; null if there is neither.
 */
export function incident({ hookConfig, failure }: HttpArchive): string | null {
  // Null without a rule, so that the filter below drops it.
  const rule = hookConfig && `规则 #${hookConfig.id}：${effectsOf(hookConfig)}`
  // With both a rule and a failure the text has two lines. With neither, the joined text is empty
  // and `||` turns it into null.
  return [rule, failure].filter((part) => part !== null).join('\n') || null
}

/**
 * Builds one text from lines; the empty strings become blank lines between sections. Headers,
 * parameters and bodies are printed as JSON where possible. The body set by a rule is added after
 * the captured one, and only if the rule modifies requests.
 */
export function requestText(archive: HttpArchive): string {
  const { url, method, start, end, requestConnectInfo, requestHeaders, requestBody } = archive
  const { hookConfig, failure } = archive
  return [
    `url: ${url}`,
    `method: ${method}`,
    `requestTime: ${getDateTimeStr(new Date(start))}`,
    `responseTime: ${end === null ? '' : getDateTimeStr(new Date(end))}`,
    `remoteAddress: ${requestConnectInfo?.remoteAddress ?? ''}:${requestConnectInfo?.remotePort ?? ''}`,
    `duration: ${end === null ? 0 : end - start}ms`,
    ...(failure === null ? [] : [`failure: ${failure}`]),
    '',
    `headers: \n${toJson(stripValue(requestHeaders))}`,
    '',
    `params: \n${toJson(stripValue(queryOf(url)))}`,
    '',
    `body: \n${bodyText(decodeBody(requestBody))}`,
    '',
    ...(hookConfig?.modifyRequest
      ? [`body by rule #${hookConfig.id}: \n${bodyText(hookConfig.modifyRequestBody)}`, '']
      : []),
  ].join('\n')
}

function bodyText(text: string | null): string {
  const json = parsedJson(text)
  // Only undefined means that the text is not JSON, so values such as 0 or false are still
  // formatted. Other text is shown unchanged, and a missing body as an empty text.
  return json === undefined ? (text ?? '') : toJson(json)
}

/** Replaces lists with a single value by that value. */
export function stripValue(lists: HeaderLists | null) {
  if (!lists) return null
  // ["1", "2"] stays a list, ["1"] becomes "1", and an empty list becomes null, so its name is
  // kept with a value.
  const plain = (list: readonly string[]) => (list.length > 1 ? list : (list[0] ?? null))
  return Object.fromEntries(Object.entries(lists).map(([name, list]) => [name, plain(list)]))
}

function queryOf(url: string): HeaderLists {
  // The URL constructor throws on an address it cannot parse; such a request is shown without
  // parameters.
  if (!URL.canParse(url)) return {}
  const { searchParams } = new URL(url)
  // For `x=1&x=2` the keys yield "x" twice, each time with the full list ["1", "2"]. `fromEntries`
  // merges the equal names, so no value is lost or doubled.
  return Object.fromEntries(
    [...searchParams.keys()].map((name) => [name, searchParams.getAll(name)]),
  )
}
