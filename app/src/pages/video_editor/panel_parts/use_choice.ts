import { useState } from 'react'
import { editsDone } from '#app/pages/video_editor/editing/edit_queue.ts'

/**
 * An optimistic value: shows the user's choice until the edit has succeeded or failed, and then the
 * project's value. `choose` is called after the edit has been queued, and resolves with it; an edit
 * that must wait for something else first is passed as its promise.
 */
export function useChoice<Value>(
  actual: Value,
): readonly [shown: Value, choose: (value: Value, edit?: Promise<unknown>) => Promise<void>] {
  const [chosen, setChosen] = useState<{ readonly value: Value }>()
  const choose = async (value: Value, edit: Promise<unknown> = editsDone()) => {
    const choice = { value }
    setChosen(choice)
    await edit
    setChosen((latest) => (latest === choice ? undefined : latest))
  }
  return [chosen ? chosen.value : actual, choose]
}
