/** Records that the user has seen a card or a banner. */

import type { ReactNode } from 'react'
import type { Params } from '#app/logger/event_record.ts'
import * as Logger from '#app/logger/logger.ts'
import { VisibilityDetector } from '#packages/tovi_reporter/index.ts'

type LoggerElementObserverProps = { children: ReactNode } & (
  | {
      element: string
      /** Recorded once for each key as long as the app runs. */
      storageKey: string
      params?: Params | undefined
    }
  /** Called in place of the record, each time the element comes into sight. */
  | { onShow: () => void }
)

export function LoggerElementObserver({ children, ...element }: LoggerElementObserverProps) {
  const onVisibilityChanged = (isVisible: boolean) => {
    if (!isVisible) return
    if ('onShow' in element) element.onShow()
    else Logger.addElementShowEventLog(element.element, element)
  }
  // In a list, another entry may take the place: it has not been seen yet.
  const key = 'onShow' in element ? undefined : element.storageKey
  return (
    <VisibilityDetector key={key} onVisibilityChanged={onVisibilityChanged}>
      {children}
    </VisibilityDetector>
  )
}
