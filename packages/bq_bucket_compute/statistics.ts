/** Running sums, mean and variance, without keeping the numbers. */

export class Statistics {
  count = 0
  min = Number.POSITIVE_INFINITY
  max = Number.NEGATIVE_INFINITY
  avg = 0
  variance = 0

  add(value: number): void {
    this.count++
    this.min = Math.min(this.min, value)
    this.max = Math.max(this.max, value)
    const distance = value - this.avg
    this.avg += distance / this.count
    this.variance += (distance * (value - this.avg) - this.variance) / this.count
  }
}
