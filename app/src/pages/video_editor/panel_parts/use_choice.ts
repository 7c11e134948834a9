import { useState } from 'react'
import { editsDone } from '#app/pages/video_editor/editing/edit_queue.ts'

/**
 * An optimistic value: shows what the user has just chosen until the project has it, or has refused
 * it; then the project's value. `choose` is called when the edit has been queued, and settles with
 * it; an edit that must wait for something else first is passed as its promise.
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
