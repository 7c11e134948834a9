/**
 * Parses the server's replies with checked types. What is missing or null becomes null; a value of
 * a wrong type throws.
 */

export type JsonMap = Readonly<Record<string, unknown>>

/**
 * An id of the server. It has up to 64 bits, more than a number holds exactly, and nobody calculates
 * with it.
 */
export type ServerId = bigint

const isText = (value: unknown) => typeof value === 'string'
const isNumber = (value: unknown) => typeof value === 'number'
const isMap = (value: unknown): value is JsonMap => {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
/** Parsed integers are `bigint`s where a number would round them. */
const isLong = (value: unknown) => typeof value === 'bigint'

/** Null where the text is no id. */
export const parseId = (digits: string): ServerId | null =>
  /^-?\d+$/.test(digits) ? BigInt(digits) : null

export const text = reader('a text', isText)
export const number = converted(
  reader('a number', (value) => isNumber(value) || isLong(value)),
  Number,
)
const integer = reader('an integer', (value): value is number | bigint => {
  return Number.isInteger(value) || isLong(value)
})
export const int = converted(integer, Number)
export const id = converted(integer, BigInt)
/** An id that the server writes as a text. */
export const idInText = converted(text, parseId)
export const flag = reader('true or false', (value) => typeof value === 'boolean')
export const texts = listReader('texts', isText)
export const numbers = listReader('numbers', isNumber)
const map = reader('an object', isMap)
const maps = listReader('objects', isMap)

export function object<T>(from: JsonMap, key: string, read: (map: JsonMap) => T): T | null {
  const value = map(from, key)
  return value && read(value)
}

/** Reads an object that must not be missing. */
export function mapOf(value: unknown): JsonMap {
  if (isMap(value)) return value
  throw new TypeError('there must be an object')
}

/** Elements that are null are left out. */
export function list<T>(from: JsonMap, key: string, read: (map: JsonMap) => T): T[] | null {
  return maps(from, key)?.map((element) => read(element)) ?? null
}

type Reader<T> = (from: JsonMap, key: string) => T | null

function converted<T, Result>(read: Reader<T>, convert: (value: T) => Result): Reader<Result> {
  return (from, key) => {
    const value = read(from, key)
    return value === null ? null : convert(value)
  }
}

function reader<T>(kind: string, fits: (value: unknown) => value is T): Reader<T> {
  return (from, key) => {
    const value = from[key] ?? null
    if (value === null || fits(value)) return value
    throw new TypeError(`"${key}" must be ${kind}`)
  }
}

function listReader<T>(kind: string, fits: (value: unknown) => value is T) {
  const read = reader(`a list of ${kind}`, (value): value is (T | null)[] => {
    return Array.isArray(value) && value.every((element) => element === null || fits(element))
  })
  return (from: JsonMap, key: string): T[] | null =>
    read(from, key)?.filter((element) => element !== null) ?? null
}
