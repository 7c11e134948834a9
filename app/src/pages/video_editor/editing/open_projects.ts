/**
 * Which projects are open, in this window or in another one that shares the phone: their files are
 * in use, also those that no draft names yet.
 */

import { hold, unlessHeld } from '#toolkit/holds.ts'

const nameOf = (projectId: bigint) => `video project ${projectId}`

/** Called before the project has files. Returns the function that closes it. */
export const holdProject = (projectId: bigint) => hold(nameOf(projectId))

/** Does nothing where the project is open: whoever closes it last clears up. */
export const unlessOpen = (projectId: bigint, work: () => Promise<void>) =>
  unlessHeld(nameOf(projectId), work)
