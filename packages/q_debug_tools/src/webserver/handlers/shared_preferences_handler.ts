/** Reads and changes the app's stored settings for the browser. */

import type { Preference } from '#packages/q_debug_tools/contract.ts'
import {
  AbsAppHandler,
  error,
  jsonBody,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { type PreferenceValue, preferences } from '#platform/preferences.ts'
import { type JsonMap, text } from '#toolkit/json_reader.ts'

export class SharedPreferencesHandler extends AbsAppHandler {
  constructor() {
    super('/api/sp/')
    this.router.get('/list', async () => ok({ list: await listRows() }))
    this.router.post('/delete', async ({ req }) => {
      await preferences.write(keyOf(await jsonBody(req.raw)), null)
      return ok()
    })
    this.router.post('/commit', async ({ req }) => commit(await jsonBody(req.raw)))
    this.router.all('*', () => notFound())
  }
}

async function listRows(): Promise<Preference[]> {
  const [values, real] = await Promise.all([preferences.readAll(), preferences.realNumbers()])
  return Object.entries(values).map(([key, value]) => ({
    key,
    value,
    valueType: typeof value === 'number' && real.includes(key) ? 'double' : typeName(value),
  }))
}

function typeName(value: PreferenceValue): string {
  if (typeof value === 'string') return 'String'
  if (typeof value === 'boolean') return 'bool'
  if (typeof value === 'number') return Number.isInteger(value) ? 'int' : 'double'
  return 'List<String>'
}

async function commit(body: JsonMap): Promise<Response> {
  const key = keyOf(body)
  const value = text(body, 'value') ?? ''
  const valueType = text(body, 'valueType')
  const read = readers.get(valueType ?? '')
  if (!read) return error('unknown valueType')
  let written: PreferenceValue
  try {
    written = read(value)
  } catch (failure) {
    return error(`commit error: ${failure}`)
  }
  await preferences.write(key, written, valueType === 'double')
  return ok()
}

function keyOf(body: JsonMap): string {
  const key = text(body, 'key')
  if (key === null) throw new TypeError('"key" is missing')
  return key
}

const readers: ReadonlyMap<string, (value: string) => PreferenceValue> = new Map([
  ['String', (value: string): PreferenceValue => value],
  ['bool', (value) => value.toLowerCase() === 'true'],
  ['int', (value) => parse(value, /^[+-]?\d+$/)],
  ['double', (value) => parse(value, /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i)],
])

function parse(value: string, form: RegExp): number {
  const number = Number(value)
  // Larger integers would lose digits.
  const isExact = form.test(value) && (Number.isSafeInteger(number) || !/^[+-]?\d+$/.test(value))
  if (!isExact) throw new TypeError(`Invalid number: ${value}`)
  return number
}
