/**
 * The JSON text in which messages are stored, keyed by field numbers: a renamed field stays readable.
 *
 * What was set is written, zeros and empty texts too. 64-bit integers are texts, bytes are Base64,
 * enumerations are numbers, and a map is a list of entries that hold their key under 1 and their
 * value under 2.
 */

import {
  create,
  type DescField,
  type DescMessage,
  isFieldSet,
  type Message,
  type MessageShape,
  ScalarType,
} from '@bufbuild/protobuf'
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire'

type Json = string | number | boolean | null | undefined | readonly Json[] | JsonObject
type JsonObject = { readonly [key: string]: Json }

/** Throws where a value does not fit its field, since the text could not be read again. */
export function toNumberedJson<Schema extends DescMessage>(
  schema: Schema,
  message: MessageShape<Schema>,
): string {
  return JSON.stringify(writeMessage(schema, message))
}

/** Skips fields that the schema does not know. Throws where the text is no message of this kind. */
export function fromNumberedJson<Schema extends DescMessage>(
  schema: Schema,
  text: string,
): MessageShape<Schema> {
  return readMessage(schema, JSON.parse(text)) as MessageShape<Schema>
}

function writeMessage(schema: DescMessage, message: Message): Json {
  const json: Record<number, Json> = {}
  for (const field of schema.fields) {
    if (isFieldSet(message, field)) {
      json[field.number] = writeField(field, Reflect.get(message, field.localName))
    }
  }
  return json
}

function writeField(field: DescField, value: unknown): Json {
  switch (field.fieldKind) {
    case 'list':
      return (value as readonly unknown[]).map((item) => writeValue(field, item))
    case 'map':
      return Object.entries(value as object).map(([key, item]) => ({
        1: writeScalar(readScalar(field, field.mapKey, key)),
        2: writeValue(field, item),
      }))
    default:
      return writeValue(field, value)
  }
}

function writeValue(field: DescField, value: unknown): Json {
  if (field.message) return writeMessage(field.message, value as Message)
  const json = writeScalar(value)
  if (readValue(field, json) === undefined) throw new TypeError(`${field} has no member ${json}`)
  return json
}

function writeScalar(value: unknown): Json {
  if (typeof value === 'bigint') return String(value)
  return value instanceof Uint8Array ? base64Encode(value) : (value as Json)
}

function readMessage(schema: DescMessage, json: Json): Message {
  if (!isObject(json)) throw new TypeError(`${schema} must be an object`)
  const strange = Object.keys(json).find((key) => !/^\d+$/.test(key))
  if (strange !== undefined) throw new TypeError(`"${strange}" is no field number of ${schema}`)
  const message = create(schema)
  for (const field of schema.fields) {
    if (!(field.number in json)) continue
    const value = readField(field, json[field.number])
    if (value !== undefined) Reflect.set(message, field.localName, value)
  }
  return message
}

function readField(field: DescField, json: Json): unknown {
  if (field.fieldKind !== 'list' && field.fieldKind !== 'map') return readValue(field, json)
  if (!Array.isArray(json)) throw new TypeError(`${field} must be a list`)
  if (field.fieldKind === 'list') return json.map((item: Json) => readValue(field, item))
  return Object.fromEntries(
    json.map((entry: Json) => {
      if (!isObject(entry)) throw new TypeError(`${field} must be a list of entries`)
      return [readScalar(field, field.mapKey, entry[1]), readValue(field, entry[2])]
    }),
  )
}

/** Undefined for a number that the enumeration does not have. */
function readValue(field: DescField, json: Json): unknown {
  if (field.message) return readMessage(field.message, json)
  const value = readScalar(field, field.scalar ?? ScalarType.INT32, json)
  return field.enum && !(Number(value) in field.enum.value) ? undefined : value
}

function readScalar(field: DescField, type: ScalarType, json: Json): unknown {
  const value = readers[type]?.(json)
  if (value !== undefined) return value
  throw new TypeError(`${field} must be of type ${ScalarType[type].toLowerCase()}, not ${json}`)
}

/** Undefined for what does not fit. Numbers and truth values may also be written as texts. */
const readers: { readonly [type in ScalarType]?: (json: Json) => unknown } = {
  [ScalarType.STRING]: (json) => (typeof json === 'string' ? json : undefined),
  [ScalarType.BYTES]: (json) => (typeof json === 'string' ? base64Decode(json) : undefined),
  [ScalarType.BOOL]: (json) => truthValues.get(json),
  [ScalarType.DOUBLE]: number(Number.isFinite),
  [ScalarType.FLOAT]: number((value) => Number.isFinite(Math.fround(value))),
  [ScalarType.INT32]: number((value) => value === (value | 0)),
  [ScalarType.UINT32]: number((value) => value === value >>> 0),
  [ScalarType.INT64]: longInteger((value) => value === BigInt.asIntN(64, value)),
  [ScalarType.UINT64]: longInteger((value) => value === BigInt.asUintN(64, value)),
}

const truthValues = new Map<Json, boolean>([
  [true, true],
  ['true', true],
  [1, true],
  [false, false],
  ['false', false],
  [0, false],
])

function number(fits: (value: number) => boolean) {
  return (json: Json) => {
    const value = typeof json === 'string' && json.trim() ? Number(json) : json
    return typeof value === 'number' && fits(value) ? value : undefined
  }
}

function longInteger(fits: (value: bigint) => boolean) {
  return (json: Json) => {
    const isWhole = typeof json === 'string' ? /^-?\d+$/.test(json) : Number.isSafeInteger(json)
    const value = isWhole && BigInt(json as string | number)
    return value !== false && fits(value) ? value : undefined
  }
}

function isObject(json: Json): json is JsonObject {
  return typeof json === 'object' && json !== null && !Array.isArray(json)
}
