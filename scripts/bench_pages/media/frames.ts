/** Animates something on the page and measures its frame times. */

const mark = document.body.appendChild(document.createElement('div'))
mark.style.cssText = 'width: 60px; height: 60px; background: teal'

export interface Frames {
  /** Milliseconds: of all frames on average, and of the longest. */
  readonly mean: number
  readonly longest: number
}

export async function framesDuring(work: () => Promise<unknown>): Promise<Frames> {
  const times = [await nextFrame()]
  let isOver = false
  const worked = work().finally(() => {
    isOver = true
  })
  while (!isOver) {
    const time = await nextFrame()
    times.push(time)
    mark.style.transform = `translate(${(time / 5) % 300}px, ${(time / 9) % 700}px)`
  }
  await worked
  const lengths = times.slice(1).map((time, index) => time - (times[index] ?? time))
  const sum = lengths.reduce((total, length) => total + length, 0)
  return { mean: sum / lengths.length, longest: Math.max(...lengths) }
}

const nextFrame = () => new Promise(requestAnimationFrame)
