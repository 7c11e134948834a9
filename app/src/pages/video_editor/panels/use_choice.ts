import { useState } from 'react'
import { editsDone } from '#app/pages/video_editor/editing/edit_queue.ts'

/**
 * Shows what the user has just chosen until the project has it, or has refused it; then what the
 * project has. `choose` is called when the edit has been asked for, and ends with it; an edit that
 * must wait for something else first is given along.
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
