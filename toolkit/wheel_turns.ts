/** Milliseconds without wheel events after which the next one begins a new turn. */
const restTime = 200

/**
 * Debounces the wheel, so that one turn leads to one page. The returned function tells whether an
 * event begins a new turn.
 */
export function watchWheel(): (event: WheelEvent) => boolean {
  let last = Number.NEGATIVE_INFINITY
  return ({ timeStamp }) => {
    const isNewTurn = timeStamp - last > restTime
    last = timeStamp
    return isNewTurn
  }
}
