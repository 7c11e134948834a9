/** Facts about the build. The build sets them in the environment of Vite. */

import type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'

// Undefined in Node, where tests run.
const build: Readonly<Record<string, string | undefined>> = import.meta.env ?? {}

const commit = build.VITE_GIT_COMMIT ?? '0000000000000000000000000000000000000000'

export const buildInfo: readonly BaseKeyValue[] = [
  { key: 'buildTime', value: build.VITE_BUILD_TIME ?? 'Mon Jul 25 15:31:25 CST 2022' },
  { key: 'gitBranch', value: build.VITE_GIT_BRANCH ?? commit },
  { key: 'gitCommit', value: commit },
  { key: 'jenkinsBuildId', value: build.VITE_BUILD_ID ?? '1156' },
]
