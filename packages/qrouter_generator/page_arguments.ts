/** Reads the arguments of a page. They may come from outside, with the URL, so all are checked. */

import { id as idIn, parseId, type ServerId } from '#toolkit/json_reader.ts'
import { parseJson } from '#toolkit/json_text.ts'

export type PageArguments = Readonly<Record<string, unknown>>

/** Gives the page its value, or nothing; throws where the value is of a wrong type. */
type Reader<T> = (value: unknown, name: string) => T | undefined

export type Readers = Readonly<Record<string, Reader<unknown>>>

/** Any of them may be absent. */
export type ReadArguments<R extends Readers> = {
  readonly [Name in keyof R]?: NonNullable<ReturnType<R[Name]>>
}

export function readArguments<R extends Readers>(args: PageArguments, readers: R) {
  const values: Record<string, unknown> = {}
  for (const [name, read] of Object.entries(readers)) {
    const value = args[name] == null ? undefined : read(args[name], name)
    if (value !== undefined) values[name] = value
  }
  return values as ReadArguments<R>
}

function expecting<T>(kind: string, fits: (value: unknown) => boolean): Reader<T> {
  return (value, name) => {
    if (!fits(value)) throw new TypeError(`"${name}" must be ${kind}`)
    return value as T
  }
}

export const text = expecting<string>('a text', (value) => typeof value === 'string')
export const flag = expecting<boolean>('true or false', (value) => typeof value === 'boolean')
const wholeNumber = expecting<number>('an integer', Number.isSafeInteger)

/** Links bring it as a text; a text that is no number stands for no value. */
export const integer: Reader<number> = (value, name) => {
  if (typeof value !== 'string') return wholeNumber(value, name)
  return /^[-+]?\d+$/.test(value) ? wholeNumber(Number(value), name) : undefined
}

/** An id of the server; links bring it as a text, too. */
export const id: Reader<ServerId> = (value, name) =>
  (typeof value === 'string' ? parseId(value) : idIn({ [name]: value }, name)) ?? undefined

/** Anything else, such as a script, must not run in the app. */
export const webAddress = expecting<string>('a web address', (value) => {
  return typeof value === 'string' && /^https?:\/\//i.test(value)
})

// The types of the app's own values are the page's to declare; "never" fits all of them.

export const object = expecting<never>('an object', (value) => {
  return typeof value === 'object' && !Array.isArray(value)
})
export const list = expecting<never>('a list', Array.isArray)
export const callback = expecting<never>('a function', (value) => typeof value === 'function')
export const choice = expecting<never>('a member of an enumeration', (value) => {
  return typeof value === 'string' || typeof value === 'number'
})

/** An object with these fields, or its JSON text. */
export function record(fields: Readers): Reader<never> {
  return (value, name) => {
    const source = object(typeof value === 'string' ? parseJson(value) : value, name)
    return readArguments(source ?? {}, fields) as never
  }
}
