/*
 * Calls `read` when the page mounts and shows its facts as rows that a double tap copies; the list
 * stays empty until the first read succeeds, and a failure appears as a toast.
 */
import { useEffect, useState } from 'react'
import type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'
import {
  SimpleList,
  SimpleListInfoWidget,
} from '#packages/q_debug_tools/src/widgets/simple_list.tsx'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'

/** A page with a list of facts, which are read when it opens. */
export function InfoList({ read }: { read: () => Promise<readonly BaseKeyValue[]> }) {
  const [rows, setRows] = useState<readonly BaseKeyValue[]>([])
  // A new `read` function starts another read, so callers should pass one that stays the same
  // between renders.
  useEffect(() => toastFailure(read().then(setRows)), [read])
  return (
    <SimpleList>
      {rows.map(({ key, value }) => (
        <SimpleListInfoWidget key={key} title={key} value={value} />
      ))}
    </SimpleList>
  )
}
