/**
 * How many times longer one run takes than the other: the ratio of the medians of alternating runs,
 * so that a busy moment affects both. `costOf` may measure something else than the time.
 */
export async function ratio(
  ours: () => Promise<unknown>,
  bare: () => Promise<unknown>,
  turns: number,
  costOf: (run: () => Promise<unknown>) => Promise<number> = timeOf,
): Promise<number> {
  const costs: [number[], number[]] = [[], []]
  for (let turn = 0; turn < turns; turn++) {
    costs[0].push(await costOf(ours))
    costs[1].push(await costOf(bare))
  }
  return median(costs[0]) / median(costs[1])
}

/** Milliseconds. */
export async function timeOf(run: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await run()
  return performance.now() - start
}

export const median = (values: readonly number[]) =>
  values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? Number.NaN
