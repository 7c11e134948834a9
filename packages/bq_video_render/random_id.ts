let last = 0n

/**
 * An id for a project, a clip or any other element: microseconds since 1970 with some noise, so that
 * two phones hardly give the same one. Within one run no id comes twice.
 */
export function getRandomID(): bigint {
  const below32 = () => Math.floor(Math.random() * 32)
  const id = BigInt(Date.now() * 1000 + 129 * below32() + 5 * below32())
  last = id > last ? id : last + 1n
  return last
}
