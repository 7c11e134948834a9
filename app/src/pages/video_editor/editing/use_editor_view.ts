import { useEffect } from 'react'
import { logMovement } from '#app/pages/video_editor/editing/editor_store.ts'
import type { AppState } from '#app/redux/state/app_state.ts'
import { useStoreConnection } from '#app/redux/store.ts'

/**
 * Subscribes a view of the editor to what `pick` takes from the store, as `useStoreConnection`
 * does. Event handlers must read `videoEditorPageState()` and `videoEditorPageProjectWrapper()`
 * instead, since the rendered values may be outdated.
 */
export function useEditorView<Picked>(name: string, pick: (state: AppState) => Picked): Picked {
  const picked = useStoreConnection(pick)
  useEffect(() => logMovement(`video_editor_build ${name}`), [name])
  useEffect(() => logMovement(`video_editor_build_redux ${name}`))
  return picked
}
