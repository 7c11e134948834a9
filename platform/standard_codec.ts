/** The binary serialization of the values that travel between the app and its host. */

/** A number that travels as a double even when it is whole. */
export class Float64 {
  /** Makes the type nominal: no other object with a `value` fits. */
  declare protected readonly kind: 'double'

  /**
   * A bare 2 would be written as a 32-bit integer. The wrapper does not survive the trip: the
   * reader gives back a plain number.
   */
  constructor(readonly value: number) {}
}

/**
 * Not every value returns in the type it left with: undefined comes back as null, and a bigint
 * that fits a safe integer, such as 5n, as a number.
 */
export type CodecValue =
  | null
  | undefined
  | boolean
  | number
  | bigint
  | string
  | Float64
  | Uint8Array
  | Int32Array
  | BigInt64Array
  | Float64Array
  | readonly CodecValue[]
  | ReadonlyMap<CodecValue, CodecValue>
  | { readonly [key: string]: CodecValue }

export interface MethodCall {
  readonly method: string
  readonly arguments: unknown
}

/** A failure that the other side reported. */
export class PlatformException extends Error {
  override readonly name = 'PlatformException'
  constructor(
    readonly code: string,
    message: string | null = null,
    readonly details: unknown = null,
  ) {
    super(message ?? code)
  }
}

/**
 * These numbers are the first byte of each value on the wire, so changing one breaks the exchange
 * with the host. There is no 5, and the reader throws on it.
 */
enum Tag {
  Null = 0,
  True = 1,
  False = 2,
  Int32 = 3,
  Int64 = 4,
  Float64 = 6,
  Text = 7,
  Bytes = 8,
  Int32List = 9,
  Int64List = 10,
  Float64List = 11,
  List = 12,
  Map = 13,
}

const utf8 = new TextEncoder()
/**
 * With fatal, malformed UTF-8 throws instead of turning into replacement characters. With
 * ignoreBOM, a leading byte order mark stays in the text.
 */
const text = new TextDecoder('utf-8', { fatal: true, ignoreBOM: true })
const littleEndian = true
/** One byte for each character. */
const isPlain = /^[\0-\x7f]*$/

/**
 * Builds one message in a buffer that grows. Padding is counted from the start of the message, so
 * each message needs a new writer. The fields bytes and view must cover the same memory, and
 * length counts the bytes used so far.
 */
class Writer {
  private bytes = new Uint8Array(256)
  private view = new DataView(this.bytes.buffer)
  private length = 0

  finish(): Uint8Array {
    // This is a window on the buffer, not a copy: a message of 3 bytes still has a buffer of 256
    // behind it, so callers must respect its length.
    return this.bytes.subarray(0, this.length)
  }

  byte(value: number): void {
    this.reserve(1)
    // Room has to be reserved first, since a typed array silently ignores a write past its end.
    this.bytes[this.length++] = value
  }

  /**
   * Writes a tag and then the content, calling itself for the items of lists and maps. Null has to
   * be tested first, because its typeof is also "object". Instances of classes without a branch
   * here end in the TypeError.
   */
  value(value: CodecValue): void {
    if (value === null || value === undefined) this.byte(Tag.Null)
    else if (typeof value === 'boolean') this.byte(value ? Tag.True : Tag.False)
    else if (typeof value === 'number') this.number(value)
    else if (typeof value === 'bigint') this.int64(value)
    else if (typeof value === 'string') this.text(value)
    else if (value instanceof Float64) this.float64(value.value)
    else if (value instanceof Uint8Array) this.sized(Tag.Bytes, value)
    else if (value instanceof Int32Array) this.typedList(Tag.Int32List, value, 4)
    else if (value instanceof BigInt64Array) this.typedList(Tag.Int64List, value, 8)
    else if (value instanceof Float64Array) this.typedList(Tag.Float64List, value, 8)
    else if (Array.isArray(value)) this.list(value)
    else if (value instanceof Map) this.entries([...value])
    else if (isPlainObject(value)) this.entries(Object.entries(value))
    else throw new TypeError(`a ${typeof value} of this kind cannot travel to the host`)
  }

  private number(value: number): void {
    // Minus zero goes as a double because an integer would lose its sign. The bitwise or wraps to
    // 32 bits: 2 ** 31 becomes -(2 ** 31), which differs, so the value takes 64 bits. From 2 ** 53
    // on, whole numbers go as doubles.
    if (!Number.isSafeInteger(value) || Object.is(value, -0)) this.float64(value)
    else if (value !== (value | 0)) this.int64(BigInt(value))
    else this.int32(value)
  }

  private int32(value: number): void {
    this.byte(Tag.Int32)
    this.reserve(4)
    this.view.setInt32(this.length, value, littleEndian)
    this.length += 4
  }

  private int64(value: bigint): void {
    // Wrapping 2n ** 63n to 64 bits gives -(2n ** 63n), so the comparison fails and the value is
    // refused instead of sent with the wrong sign.
    if (BigInt.asIntN(64, value) !== value) throw new RangeError(`${value} has more than 64 bits`)
    this.byte(Tag.Int64)
    this.reserve(8)
    this.view.setBigInt64(this.length, value, littleEndian)
    this.length += 8
  }

  private float64(value: number): void {
    this.byte(Tag.Float64)
    this.align(8)
    this.reserve(8)
    this.view.setFloat64(this.length, value, littleEndian)
    this.length += 8
  }

  private list(values: readonly CodecValue[]): void {
    this.byte(Tag.List)
    this.size(values.length)
    for (const value of values) this.value(value)
  }

  private entries(entries: readonly (readonly [CodecValue, CodecValue])[]): void {
    this.byte(Tag.Map)
    // Counts pairs, not values: a map with one entry has size 1 but two values after it.
    this.size(entries.length)
    for (const [key, value] of entries) {
      this.value(key)
      this.value(value)
    }
  }

  private sized(tag: Tag, bytes: Uint8Array): void {
    this.byte(tag)
    this.size(bytes.length)
    this.raw(bytes)
  }

  private typedList(
    tag: Tag,
    values: Int32Array | BigInt64Array | Float64Array,
    alignment: number,
  ): void {
    this.byte(tag)
    // The size is the number of items, not of bytes. The padding comes after it, so that the
    // numbers themselves begin at a multiple of their width.
    this.size(values.length)
    this.align(alignment)
    this.raw(new Uint8Array(values.buffer, values.byteOffset, values.byteLength))
  }

  /**
   * A fast path for short ASCII texts, of which a large message holds thousands: `TextEncoder` is
   * slow for them.
   */
  private text(value: string): void {
    // Below 100 characters the length always fits the single byte that the size method would
    // write, and in ASCII the number of characters equals the number of bytes. Other texts need
    // the byte count of their encoded form: two Chinese characters can take 6.
    if (value.length < 100 && isPlain.test(value)) {
      this.byte(Tag.Text)
      this.byte(value.length)
      this.reserve(value.length)
      for (let index = 0; index < value.length; index++) {
        this.bytes[this.length++] = value.charCodeAt(index)
      }
    } else this.sized(Tag.Text, utf8.encode(value))
  }

  private raw(bytes: Uint8Array): void {
    this.reserve(bytes.length)
    this.bytes.set(bytes, this.length)
    this.length += bytes.length
  }

  /**
   * Sizes up to 253 take one byte. The first bytes 254 and 255 announce a 16-bit or a 32-bit size:
   * 254 becomes fe fe 00, and 65,536 becomes ff 00 00 01 00.
   */
  private size(size: number): void {
    if (size < 254) {
      this.byte(size)
      return
    }
    this.byte(size <= 0xffff ? 254 : 255)
    this.reserve(4)
    if (size <= 0xffff) {
      this.view.setUint16(this.length, size, littleEndian)
      this.length += 2
    } else {
      this.view.setUint32(this.length, size, littleEndian)
      this.length += 4
    }
  }

  private align(alignment: number): void {
    while (this.length % alignment !== 0) this.byte(0)
  }

  /**
   * Doubling keeps repeated copying rare, and the maximum covers a single large piece: with 200 of
   * 256 bytes used and 1000 more needed, the new buffer has 1200. The view has to be replaced too,
   * or numbers would land in the old buffer.
   */
  private reserve(size: number): void {
    if (this.length + size <= this.bytes.length) return
    const grown = new Uint8Array(Math.max(this.bytes.length * 2, this.length + size))
    grown.set(this.bytes.subarray(0, this.length))
    this.bytes = grown
    this.view = new DataView(grown.buffer)
  }
}

/**
 * Reads a message front to back, mirroring the writer. The position moves only in advance, which
 * checks the bounds first, so a cut message throws.
 */
class Reader {
  private readonly view: DataView
  private readonly bytes: Uint8Array
  private position = 0

  constructor(message: Uint8Array) {
    const { buffer, byteOffset, byteLength } = message
    // A `slice` of Node's `Buffer` shares its memory, where that of a `Uint8Array` copies it.
    this.bytes = new Uint8Array(buffer, byteOffset, byteLength)
    // Passing the offset makes position 0 the first byte of the message, wherever it lies in its
    // buffer. The padding is counted from there.
    this.view = new DataView(buffer, byteOffset, byteLength)
  }

  get atEnd(): boolean {
    return this.position >= this.bytes.length
  }

  byte(): number {
    return this.view.getUint8(this.advance(1))
  }

  value(): unknown {
    const tag = this.byte()
    switch (tag) {
      case Tag.Null:
        return null
      case Tag.True:
        return true
      case Tag.False:
        return false
      case Tag.Int32:
        return this.view.getInt32(this.advance(4), littleEndian)
      case Tag.Int64:
        return this.int64()
      case Tag.Float64:
        this.align(8)
        return this.view.getFloat64(this.advance(8), littleEndian)
      case Tag.Text:
        return this.text(this.size())
      case Tag.Bytes:
        return this.raw(this.size())
      case Tag.Int32List:
        return new Int32Array(this.typedList(4))
      case Tag.Int64List:
        return new BigInt64Array(this.typedList(8))
      case Tag.Float64List:
        return new Float64Array(this.typedList(8))
      case Tag.List:
        return this.list(this.size())
      case Tag.Map:
        return this.map(this.size())
      default:
        throw new RangeError(`the message holds a value of an unknown kind (${tag})`)
    }
  }

  /** The fast path for ASCII, as in the writer. */
  private text(length: number): string {
    const start = this.advance(length)
    const end = start + length
    let plain = ''
    // A text of 100 bytes or more skips the loop, and a byte above 7f ends it early. Either way
    // plain is shorter than the length, and the decoder reads the whole text anew.
    for (let index = start; index < end && length < 100; index++) {
      const byte = this.bytes[index] ?? 0
      if (byte > 0x7f) break
      plain += String.fromCharCode(byte)
    }
    return plain.length === length ? plain : text.decode(this.bytes.subarray(start, end))
  }

  private int64(): number | bigint {
    const value = this.view.getBigInt64(this.advance(8), littleEndian)
    const number = Number(value)
    // Rounding cannot make a large value look safe: 2n ** 63n - 1n rounds to 2 ** 63, which is no
    // safe integer, so the exact bigint is returned.
    return Number.isSafeInteger(number) ? number : value
  }

  private list(size: number): unknown[] {
    // Every item takes at least one byte, so a size beyond the remaining bytes is refused before
    // any item is read.
    this.mustHold(size)
    const values: unknown[] = []
    for (let index = 0; index < size; index++) values.push(this.value())
    return values
  }

  /** Maps with nothing but texts as keys are read as plain objects, others as a `Map`. */
  private map(size: number): unknown {
    this.mustHold(size * 2)
    const entries: [unknown, unknown][] = []
    for (let index = 0; index < size; index++) entries.push([this.value(), this.value()])
    // An empty map also passes this test and becomes an empty object. Object.fromEntries defines
    // own properties, so a key such as __proto__ stays ordinary data. Of equal keys, the last one
    // wins.
    return entries.every(([key]) => typeof key === 'string')
      ? Object.fromEntries(entries)
      : new Map(entries)
  }

  private raw(length: number): Uint8Array {
    const start = this.advance(length)
    // The result shares memory with the message, so a change to one shows in the other.
    return this.bytes.subarray(start, start + length)
  }

  private typedList(bytesPerItem: number): ArrayBuffer {
    const size = this.size()
    this.align(bytesPerItem)
    // The copy gives the numbers a buffer of their own that starts at 0. Without it, buffer would
    // be the memory of the whole message.
    return this.raw(size * bytesPerItem).slice().buffer
  }

  private size(): number {
    const first = this.byte()
    if (first < 254) return first
    return first === 254
      ? this.view.getUint16(this.advance(2), littleEndian)
      : this.view.getUint32(this.advance(4), littleEndian)
  }

  private align(alignment: number): void {
    const over = this.position % alignment
    // At position 10 with an alignment of 8, the remainder is 2 and 6 bytes are skipped.
    if (over !== 0) this.advance(alignment - over)
  }

  /**
   * Returns the position before the move, so that callers can pass the result straight on as the
   * offset to read from.
   */
  private advance(length: number): number {
    const start = this.position
    this.mustHold(length)
    this.position += length
    return start
  }

  private mustHold(length: number): void {
    if (this.position + length > this.bytes.length) throw new RangeError('the message is cut short')
  }
}

function isPlainObject(value: object): value is { readonly [key: string]: CodecValue } {
  // Instances of classes, such as a Date, have another prototype and are refused, rather than sent
  // as maps of whatever fields they show.
  const prototype = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}

export function encodeMethodCall(method: string, callArguments: CodecValue): Uint8Array {
  const writer = new Writer()
  writer.value(method)
  writer.value(callArguments)
  return writer.finish()
}

export function decodeMethodCall(bytes: Uint8Array): MethodCall {
  const reader = new Reader(bytes)
  const method = reader.value()
  const callArguments = reader.value()
  // Bytes left over after the two values mean that this was something else, so they are refused as
  // well.
  if (typeof method !== 'string' || !reader.atEnd) throw new RangeError('this is no method call')
  return { method, arguments: callArguments }
}

export function encodeSuccess(value: CodecValue): Uint8Array {
  const writer = new Writer()
  writer.byte(0)
  writer.value(value)
  return writer.finish()
}

export function encodeError(
  code: string,
  message: string | null,
  details?: CodecValue,
): Uint8Array {
  const writer = new Writer()
  writer.byte(1)
  writer.value(code)
  writer.value(message)
  // Details left out are written as null, so the reader finds three values in each error envelope.
  writer.value(details)
  return writer.finish()
}

/** The value of a success envelope; an error envelope is thrown as a `PlatformException`. */
export function decodeEnvelope(bytes: Uint8Array): unknown {
  const reader = new Reader(bytes)
  const kind = reader.byte()
  if (kind === 0) {
    const value = reader.value()
    // With bytes left over, control falls through to the RangeError at the end, as it does for an
    // unknown kind or an error whose code is no text.
    if (reader.atEnd) return value
  } else if (kind === 1) {
    const code = reader.value()
    const message = reader.value()
    const details = reader.value()
    if (typeof code === 'string' && (message === null || typeof message === 'string')) {
      throw new PlatformException(code, message, details)
    }
  }
  throw new RangeError('this is no envelope')
}
