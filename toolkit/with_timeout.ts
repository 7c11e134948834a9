/** Rejects after this time-out, in milliseconds. The work itself is not cancelled. */
export async function withTimeout<Result>(work: Promise<Result>, limit: number): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(reject, limit, new Error(`there is no answer after ${limit} ms`))
  })
  try {
    return await Promise.race([work, late])
  } finally {
    clearTimeout(timer)
  }
}
