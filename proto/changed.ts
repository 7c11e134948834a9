import type { Message } from '@bufbuild/protobuf'

type Changes<M extends Message> = {
  readonly [Field in Exclude<keyof M, '$typeName' | '$unknown'>]?: M[Field] | undefined
}

/**
 * Copy on write: the message with other values in some fields; undefined unsets a field. Everything
 * else is shared with the old message (structural sharing), so that a change of one clip costs no
 * copy of the whole project: neither of the two may be mutated.
 */
export function changed<M extends Message>(message: M, changes: Changes<M>): M {
  const copy = Object.assign(Object.create(Object.getPrototypeOf(message)), message, changes)
  for (const [field, value] of Object.entries(changes)) {
    if (value === undefined) delete copy[field]
  }
  return copy
}
