/**
 * How many times longer one run takes than the other: the ratio of the medians of alternating runs,
 * so that a busy moment affects both.
 */
export async function ratio(
  ours: () => Promise<unknown>,
  bare: () => Promise<unknown>,
  turns: number,
): Promise<number> {
  const times: [number[], number[]] = [[], []]
  for (let turn = 0; turn < turns; turn++) {
    times[0].push(await timeOf(ours))
    times[1].push(await timeOf(bare))
  }
  return median(times[0]) / median(times[1])
}

async function timeOf(run: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await run()
  return performance.now() - start
}

export const median = (values: readonly number[]) =>
  values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? Number.NaN
