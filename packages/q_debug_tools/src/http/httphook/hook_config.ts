/** Reads and checks the rules that change requests or their replies. */

import type { HookConfig } from '#packages/q_debug_tools/contract.ts'
import { flag, int, type JsonMap, text } from '#toolkit/json_reader.ts'

/** Throws if a value has the wrong type. */
export const readHookConfig = (map: JsonMap): HookConfig => ({
  id: int(map, 'id'),
  enable: flag(map, 'enable'),
  uriPattern: text(map, 'uriPattern'),
  modifyRequest: flag(map, 'modifyRequest'),
  modifyRequestBody: text(map, 'modifyRequestBody'),
  modifyResponse: flag(map, 'modifyResponse'),
  modifyResponseBody: text(map, 'modifyResponseBody'),
  mapRemote: flag(map, 'mapRemote'),
  mapRemoteUrl: text(map, 'mapRemoteUrl'),
  mapLocal: flag(map, 'mapLocal'),
  mapLocalBody: text(map, 'mapLocalBody'),
})

/** Throws with a text for testers if the rule cannot match any request, or has no valid target. */
export function checkRule({ uriPattern, mapRemote, mapRemoteUrl }: HookConfig): void {
  try {
    urlExpression(uriPattern ?? '')
  } catch (error) {
    throw new TypeError(`网址的写法不成立：${error instanceof Error ? error.message : error}`)
  }
  if (mapRemote && !/^https?:\/\/./.test(mapRemoteUrl ?? '')) {
    throw new TypeError(`不能转到这个网址：${mapRemoteUrl || '还没有填写'}`)
  }
}

/** A short description of the rule's effects. */
export function effectsOf(rule: HookConfig): string {
  const effects = [
    rule.modifyRequest && '改写请求',
    rule.modifyResponse && '改写响应',
    rule.mapLocal ? '由手机应答' : rule.mapRemote && '转到别的网址',
  ]
  return effects.filter((effect) => typeof effect === 'string').join('、') || '不做改动'
}

const anyInSegment = '[^ /]*'
const any = '[^ ]*'

/**
 * Makes a regular expression for whole URLs, in which "?" is a question mark, "*" anything within a
 * segment of the path and "**" anything. Throws if the pattern is invalid.
 */
export function urlExpression(uriPattern: string): RegExp {
  const expression = uriPattern
    .replaceAll('?', '\\?')
    .replaceAll('*', anyInSegment)
    .replaceAll(anyInSegment + anyInSegment, any)
  return new RegExp(`^${expression}$`)
}
