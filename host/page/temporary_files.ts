/**
 * Temporary files end with the app, as on a phone that ends it: half of an import may fill gigabytes.
 */

import { directories, filesChannel } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { hold, unlessHeld } from '#toolkit/holds.ts'

const inUse = 'temporary files'

/** Called before the app starts. Leaves them alone where the app is open in another window. */
export async function emptyTemporaryFiles(device: HostLink): Promise<void> {
  const files = hostService(filesChannel, device)
  try {
    await unlessHeld(inUse, () => files.remove(directories.temporary))
  } finally {
    hold(inUse)
  }
}
