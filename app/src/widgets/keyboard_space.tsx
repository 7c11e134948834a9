import { useEffect, useState } from 'react'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** Pixels; for the first keyboard of a visit, which takes a moment to come. */
let expected = 280

/** Keeps what lies above it out of the phone's keyboard, and still while the keyboard moves. */
export function KeyboardSpace() {
  const { keyboard, height, insetBottom } = useNotifier(phoneScreen)
  useEffect(() => {
    if (keyboard > 0) expected = keyboard > height / 2 ? 258 : keyboard
  }, [keyboard, height])
  // The phone's user may put the keyboard away while the field keeps the focus.
  const [isExpected, setIsExpected] = useState(() => !matchMedia('(pointer: fine)').matches)
  if (isExpected && keyboard > 0) setIsExpected(false)
  return <div style={{ height: keyboard || (isExpected ? expected : insetBottom) }} />
}
