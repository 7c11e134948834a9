/** The record of one start of the app. Times are whole milliseconds since the page was opened. */

import type { LaunchSteps } from '#platform/performance_probes.ts'

/** The first one begins the start of the app. */
const containerSteps = {
  android: [
    'onAttach',
    'setupVelaEngine',
    'onCreateView',
    'onStart',
    'onResume',
    'viewAttachToEngine',
  ],
  ios: ['velaVCInitTime', 'velaVCWillAppear', 'velaVCDidAppear', 'velaVCDidLayoutSubView'],
} as const

/** The steps that have another name in the record. */
const renamed: Readonly<Record<string, string>> = { velaVCInitTime: 'velaVCCreate' }

export function launchReport(
  platform: 'android' | 'ios',
  steps: LaunchSteps,
  firstFrameRasterizedTime: number,
  firstVelaPagePushedTime: number | undefined,
): object {
  const container = pick(steps, containerSteps[platform])
  const begin = steps[containerSteps[platform][0]]
  const record = {
    nativeContainer: { [platform]: container, hashCode: hash(container) },
    engine:
      platform === 'ios' ? pick(steps, ['engineCreateShellTime', 'engineLaunchTime']) : undefined,
    vela: { firstFrameRasterized: false, firstVelaPagePushedTime, firstFrameRasterizedTime },
    wholeTime: begin ? span(begin.beginTime, firstFrameRasterizedTime) : undefined,
    key: 'bq_perf_launch_report',
  }
  return { ...record, hashCode: hash(record) }
}

export const span = (beginTime: number, endTime: number) => ({
  beginTime,
  endTime,
  duration: endTime - beginTime,
})

const pick = (steps: LaunchSteps, names: readonly string[]): object =>
  Object.fromEntries(
    names.flatMap((name) => {
      const step = steps[name]
      return step ? [[renamed[name] ?? name, span(step.beginTime, step.endTime)]] : []
    }),
  )

/** A hash of the contents: the readers of the record expect a number. */
const hash = (contents: object): number =>
  Array.from(JSON.stringify(contents)).reduce(
    (sum, character) => (Math.imul(sum, 31) + (character.codePointAt(0) ?? 0)) | 0,
    7,
  )
