import { runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Blocks the edit queue until the returned function is called. */
export function holdEdits(): () => void {
  let letGo = () => {}
  const held = new Promise<void>((resolve) => {
    letGo = resolve
  })
  unawaited(
    runEdit(() => held),
    'holding edits',
  )
  return letGo
}
