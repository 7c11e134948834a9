/**
 * Locks the projects that are open, in this window or in another one of the app. Their files are in
 * use, even those that no draft names yet.
 */

import { hold, unlessHeld } from '#platform/holds.ts'

const nameOf = (projectId: bigint) => `video project ${projectId}`

/** Must have resolved before the project has files. Resolves with the function that unlocks it. */
export const holdProject = (projectId: bigint) => hold(nameOf(projectId))

/** Does nothing while the project is open, since its files are cleared up when it closes. */
export const unlessOpen = (projectId: bigint, work: () => Promise<void>) =>
  unlessHeld(nameOf(projectId), work)
