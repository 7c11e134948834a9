/*
 * Pins down the binary codec from both sides. One table fixes the exact bytes of single values,
 * which round trips alone could not do: an encoder and a decoder that changed together would still
 * agree. Other tables send values through encodeSuccess and decodeEnvelope and expect them back,
 * or feed in damaged bytes and expect an error. The last group covers method calls and both kinds
 * of envelope.
 */
import { describe, expect, test } from 'vitest'
import {
  type CodecValue,
  decodeEnvelope,
  decodeMethodCall,
  encodeError,
  encodeMethodCall,
  encodeSuccess,
  Float64,
  PlatformException,
} from '#platform/standard_codec.ts'

/**
 * Takes the hex digits in pairs and skips the spaces between them. An empty string has no match,
 * so the null gives way to an empty list.
 */
const bytes = (hex: string) =>
  Uint8Array.from(hex.match(/\w\w/g) ?? [], (pair) => parseInt(pair, 16))

// The bytes are a contract with hosts that are written elsewhere.
test.each<[string, CodecValue, string]>([
  ['null', null, '00'],
  ['true', true, '01'],
  ['a small whole number', -2, '03 feffffff'],
  ['a number beyond 32 bits', 2 ** 31, '04 0000008000000000'],
  ['a bigint', 5n, '04 0500000000000000'],
  ['a double, padded', 0.5, '06 000000000000 000000000000e03f'],
  ['a whole double', new Float64(2), '06 000000000000 0000000000000040'],
  ['a Chinese text', '数据', '07 06 e695b0e68dae'],
  ['bytes', bytes('0aff'), '08 02 0aff'],
  ['32-bit integers, padded', Int32Array.of(1, -1), '09 02 00 01000000 ffffffff'],
  ['doubles, padded', Float64Array.of(1), '0b 01 0000000000 000000000000f03f'],
  ['a list', [null, 1], '0c 02 00 03 01000000'],
  ['a map', { a: true }, '0d 01 07 01 61 01'],
])('%s has its bytes', (_, value, hex) => {
  // The leading 00 is the success byte, and it counts for the padding: the tag of 0.5 sits at
  // offset 1, so six zeros fill offsets 2 to 7 and the double begins at 8.
  expect(encodeSuccess(value)).toEqual(bytes(`00 ${hex}`))
})

test.each<[string, CodecValue]>([
  [
    'numbers at every border',
    [2 ** 31 - 1, -(2 ** 31), 2 ** 53 - 1, 2 ** 53, 1e300, -0, Number.NaN],
  ],
  ['integers beyond what a number holds', [2n ** 63n - 1n, -(2n ** 63n)]],
  ['lengths at every border', [253, 254, 65_535, 65_536].map((length) => 'x'.repeat(length))],
  ['a text that begins with a byte order mark', '\ufeff文'],
  [
    'lists of numbers after a text that shifts them',
    ['xyz', BigInt64Array.of(7n), Float64Array.of(0.1)],
  ],
  ['nested maps', { list: [{ deep: { empty: {}, none: null } }] }],
  [
    'a map with other keys',
    new Map<CodecValue, CodecValue>([
      [1, 'one'],
      ['two', 2],
    ]),
  ],
  ['a map with a key that objects know already', JSON.parse('{"__proto__": 1, "constructor": 2}')],
])('%s come back as they were', (_, value) => {
  expect(decodeEnvelope(encodeSuccess(value))).toEqual(value)
})

test('a `Buffer` of Node is decoded like any bytes', () => {
  // Node often places a small Buffer inside a larger shared pool, so its bytes may begin at an
  // offset other than zero.
  const message = Buffer.from(encodeSuccess([Int32Array.of(1, 2), 'text']))
  expect(decodeEnvelope(message)).toEqual([Int32Array.of(1, 2), 'text'])
})

test('a value that cannot be serialized is refused before it is sent', () => {
  expect(() => encodeSuccess(new Date() as never)).toThrow(TypeError)
  expect(() => encodeSuccess((() => {}) as never)).toThrow(TypeError)
  expect(() => encodeSuccess(2n ** 63n)).toThrow(RangeError)
})

test.each([
  ['nothing', ''],
  ['an unknown kind', '05'],
  ['a cut number', '03 0100'],
  ['a cut text', '07 05 61'],
  ['a broken text', '07 01 ff'],
  ['a list that claims more than there is', '0c ff ffffff7f 00'],
])('%s is refused', (_, hex) => {
  // No error type is asked for, because they differ: the UTF-8 decoder throws a TypeError for the
  // byte ff, while the length checks throw a RangeError.
  expect(() => decodeEnvelope(bytes(`00 ${hex}`))).toThrow()
})

describe('calls and answers', () => {
  test('a call carries its name and arguments', () => {
    const call = encodeMethodCall('play', { volume: new Float64(1) })
    expect(decodeMethodCall(call)).toEqual({ method: 'play', arguments: { volume: 1 } })
    // These bytes hold a method name alone, so reading the arguments runs past the end.
    expect(() => decodeMethodCall(bytes('07 04 706c6179'))).toThrow()
  })

  test('an error is thrown with all that the other side told', () => {
    const envelope = encodeError('full', '空间不足', { free: 3 })
    expect(() => decodeEnvelope(envelope)).toThrow(
      expect.objectContaining({ code: 'full', message: '空间不足', details: { free: 3 } }),
    )
    expect(() => decodeEnvelope(encodeError('full', null))).toThrow(new PlatformException('full'))
  })

  test('a success carries its value, and anything else is no envelope', () => {
    expect(decodeEnvelope(encodeSuccess([1]))).toEqual([1])
    // In order: no kind byte, an unknown kind, a spare byte after a null, and an error whose code
    // is null instead of a text.
    for (const hex of ['', '02 00', '00 00 00', '01 00 00 00']) {
      expect(() => decodeEnvelope(bytes(hex))).toThrow(RangeError)
    }
  })
})
