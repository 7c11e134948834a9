import { type DescMessage, type Message, type MessageShape, toBinary } from '@bufbuild/protobuf'
import { BinaryWriter, WireType } from '@bufbuild/protobuf/wire'

/** The cache of serialized list elements, which are immutable. */
const binaryForms = new WeakMap<Message, Uint8Array>()

/**
 * The message, ready to be serialized: the elements of its lists are in their binary form already.
 * Those that were sent before come from a cache: for a large project, serializing them is most of
 * the work.
 */
export function withEncodedLists<Schema extends DescMessage>(
  schema: Schema,
  message: MessageShape<Schema>,
): MessageShape<Schema> {
  const copy = Object.assign(Object.create(Object.getPrototypeOf(message)), message)
  const encoded = [...(message.$unknown ?? [])]
  for (const { fieldKind, message: elementSchema, localName, number: no } of schema.fields) {
    if (fieldKind !== 'list' || !elementSchema) continue
    for (const element of copy[localName]) {
      const data = binaryForm(elementSchema, element)
      encoded.push({ no, wireType: WireType.LengthDelimited, data })
    }
    copy[localName] = []
  }
  return Object.assign(copy, { $unknown: encoded })
}

/** Length-delimited, as it stands in the list's message. */
function binaryForm(schema: DescMessage, element: Message): Uint8Array {
  const known = binaryForms.get(element)
  if (known) return known
  const form = new BinaryWriter().bytes(toBinary(schema, element)).finish()
  binaryForms.set(element, form)
  return form
}
