/** Tells when a view becomes visible and when it is hidden. */

export { VisibilityDetector } from '#packages/tovi_reporter/visibility_detector.tsx'
