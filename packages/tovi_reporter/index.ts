export { VisibilityDetector } from '#packages/tovi_reporter/visibility_detector.tsx'
