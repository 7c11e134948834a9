export { Histogram } from '#packages/bq_bucket_compute/histogram.ts'
export { Statistics } from '#packages/bq_bucket_compute/statistics.ts'
