import { vi } from 'vitest'

/** Waits until something is so, for longer than the busiest machine takes. */
export function eventually(isSo: () => boolean | Promise<boolean>): Promise<unknown> {
  return vi.waitUntil(isSo, { timeout: 60_000, interval: 10 })
}
