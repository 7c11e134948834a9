/** A rule that changes requests or their replies, and the language of its URL pattern. */

import { flag, int, type JsonMap, text } from '#toolkit/json_reader.ts'

/** Also its JSON form, for the browser and the rule store. Null switches are off. */
export interface HookConfig {
  readonly id: number | null
  readonly enable: boolean | null
  readonly uriPattern: string | null
  readonly modifyRequest: boolean | null
  readonly modifyRequestBody: string | null
  readonly modifyResponse: boolean | null
  readonly modifyResponseBody: string | null
  readonly mapRemote: boolean | null
  readonly mapRemoteUrl: string | null
  readonly mapLocal: boolean | null
  readonly mapLocalBody: string | null
}

/** Fails where a value has the wrong type. */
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

const anyInSegment = '[^ /]*'
const any = '[^ ]*'

/**
 * A regular expression for whole URLs, in which "?" is a question mark, "*" anything within one
 * segment of the path and "**" anything. Fails where the pattern is no valid expression.
 */
export function urlExpression(uriPattern: string): RegExp {
  const expression = uriPattern
    .replaceAll('?', '\\?')
    .replaceAll('*', anyInSegment)
    .replaceAll(anyInSegment + anyInSegment, any)
  return new RegExp(`^${expression}$`)
}
