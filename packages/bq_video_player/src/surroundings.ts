/** Watches the app's visibility and the phone's network for a film. */

import { appState } from '#packages/page_lifecycle/index.ts'
import { connectionChanges } from '#platform/connectivity.ts'

interface Reactions {
  onHidden(): void
  onShown(): void
  /** The phone has a network again, or another one. */
  onNetwork(): void
}

/** Returns the function that removes the listeners. */
export function watchSurroundings({ onHidden, onShown, onNetwork }: Reactions): () => void {
  const leaveApp = appState.listen((state) => {
    if (state === 'paused') onHidden()
    else if (state === 'resumed') onShown()
  })
  const network = connectionChanges.subscribe((connection) => {
    if (connection !== 'none') onNetwork()
  })
  return () => {
    leaveApp()
    network.unsubscribe()
  }
}
