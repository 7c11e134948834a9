/** What is fixed when the app is built. A build sets it in the environment of Vite. */

import type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'

// In Node, where tests run, there is no such object.
const build: Readonly<Record<string, string | undefined>> = import.meta.env ?? {}

const commit = build.VITE_GIT_COMMIT ?? '0000000000000000000000000000000000000000'

export const buildInfo: readonly BaseKeyValue[] = [
  { key: 'buildTime', value: build.VITE_BUILD_TIME ?? 'Mon Jul 25 15:31:25 CST 2022' },
  { key: 'gitBranch', value: build.VITE_GIT_BRANCH ?? commit },
  { key: 'gitCommit', value: commit },
  { key: 'jenkinsBuildId', value: build.VITE_BUILD_ID ?? '1156' },
]
