/** Lets a chart appear: turns time into how much of the data is drawn. */

import { reducesMotion } from '#toolkit/motion.ts'

const easeInOutQuad = (input: number) =>
  input < 0.5 ? 2 * input * input : 1 - 2 * (1 - input) * (1 - input)

export class Animator {
  /** How much of the data is drawn along x, and how high its values are. Both 1 at rest. */
  phaseX = 1
  phaseY = 1
  private frame = 0

  /** Called after each change of a phase. */
  constructor(private readonly onUpdate: () => void) {}

  get isAnimating(): boolean {
    return this.frame !== 0
  }

  /** Draws the data from left to right. In milliseconds. */
  animateX(duration: number): void {
    this.start(duration, (progress) => {
      this.phaseX = progress
    })
  }

  /** Lets the data grow from the centre or the corner, slowly at first and at the end. */
  animateXY(duration: number): void {
    this.start(duration, (progress) => {
      this.phaseX = easeInOutQuad(progress)
      this.phaseY = this.phaseX
    })
  }

  /** Shows all of the data at once. */
  reset(): void {
    cancelAnimationFrame(this.frame)
    this.frame = 0
    this.phaseX = 1
    this.phaseY = 1
  }

  /** An animation that runs goes on; the new one is dropped. */
  private start(duration: number, setPhases: (progress: number) => void): void {
    if (this.isAnimating || reducesMotion()) return
    let startTime: number | undefined
    const tick = (time: number) => {
      startTime ??= time
      const progress = Math.min(1, (time - startTime) / duration)
      setPhases(progress)
      this.frame = progress < 1 ? requestAnimationFrame(tick) : 0
      this.onUpdate()
    }
    setPhases(0)
    this.frame = requestAnimationFrame(tick)
  }
}
