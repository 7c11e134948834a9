/** Seconds, with both bounds included and an epsilon for rounding errors. */
export function isPtsInsideTimeRange(start: number, duration: number, time: number): boolean {
  const rounding = 1e-9
  return time >= start - rounding && time <= start + duration + rounding
}
