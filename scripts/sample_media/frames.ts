const atOnce = 6

/** The pictures of a film in their order, of which some are drawn at the same time. */
export async function* drawFrames(count: number, draw: (frame: number) => Promise<Buffer>) {
  for (let start = 0; start < count; start += atOnce) {
    const length = Math.min(atOnce, count - start)
    yield* await Promise.all(Array.from({ length }, (_, index) => draw(start + index)))
  }
}
