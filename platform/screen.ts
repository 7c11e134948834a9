/** Keeps the screen awake. */

import { methodContract } from '#platform/channel_contract.ts'

export interface ScreenMethods {
  keepOn(call: { readonly on: boolean }): void
}

export const screenChannel = methodContract<ScreenMethods>('plumo_screen')
