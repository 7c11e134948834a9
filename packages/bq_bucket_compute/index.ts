/** Statistics of numbers as they come: sums with their spread, and histograms. */

export { Histogram } from '#packages/bq_bucket_compute/histogram.ts'
export { Statistics } from '#packages/bq_bucket_compute/statistics.ts'
