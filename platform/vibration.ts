/** Vibration feedback. */

import { methodContract } from '#platform/channel_contract.ts'

export type FeedbackType =
  'impact' | 'error' | 'success' | 'warning' | 'selection' | 'heavy' | 'medium' | 'light'

/** Each feedback is a method of its own. */
export type VibrationMethods = { canVibrate(): boolean } & Record<FeedbackType, () => void>

export const vibrationChannel = methodContract<VibrationMethods>('plumo_vibrate')
