/**
 * Deep equality of two messages. Shared parts are equal by identity and not compared field by
 * field, so that a message and its changed copy are compared at once; see `changed`.
 */
export function isSameMessage(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (!isStructured(one) || !isStructured(other)) return false
  const fields = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...fields].every((field) => isSameMessage(one[field], other[field]))
}

const isStructured = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null
