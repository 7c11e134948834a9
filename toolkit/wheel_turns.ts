/** Milliseconds. Wheel events that follow one another faster belong to one turn of the wheel. */
const restTime = 200

/** Gives what tells whether an event begins a new turn: one turn leads to one page. */
export function watchWheel(): (event: WheelEvent) => boolean {
  let last = Number.NEGATIVE_INFINITY
  return ({ timeStamp }) => {
    const isNewTurn = timeStamp - last > restTime
    last = timeStamp
    return isNewTurn
  }
}
