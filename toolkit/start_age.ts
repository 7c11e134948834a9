/**
 * Begins an age, in milliseconds, that never shrinks, whatever happens to the phone's clock. The
 * steady clock may stand still while the phone sleeps; the phone's clock may be set back: the one
 * that has run further is right.
 */
export function startAge(): () => number {
  const start = performance.now()
  const date = Date.now()
  return () => Math.max(performance.now() - start, Date.now() - date)
}
