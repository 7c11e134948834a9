/** JSON with integers of up to 64 bits, as ids have them: those beyond a number are `bigint`s. */

import { parse, stringify } from 'lossless-json'

export const parseJson = (text: string): unknown => parse(text, null, parseNumber)

function parseNumber(digits: string): number | bigint {
  const number = Number(digits)
  return Number.isSafeInteger(number) || !/^-?\d+$/.test(digits) ? number : BigInt(digits)
}

export const writeJson = (
  value: unknown,
  replacer?: (key: string, value: unknown) => unknown,
): string => stringify(value, replacer) ?? 'null'

export const jsonResponse = (value: unknown): Response =>
  new Response(writeJson(value), { headers: { 'content-type': 'application/json' } })
