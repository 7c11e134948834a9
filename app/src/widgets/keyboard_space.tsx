import { useEffect, useState } from 'react'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** The height of the keyboard when it was last open, in pixels; at first a guess. */
let expected = 280

/** Reserves the height of the phone's keyboard at once, without following its animation. */
export function KeyboardSpace() {
  const { keyboard, height, insetBottom } = useNotifier(phoneScreen)
  useEffect(() => {
    if (keyboard > 0) expected = keyboard > height / 2 ? 258 : keyboard
  }, [keyboard, height])
  // The user may close the keyboard while the field keeps the focus.
  const [isExpected, setIsExpected] = useState(() => !matchMedia('(pointer: fine)').matches)
  if (isExpected && keyboard > 0) setIsExpected(false)
  return <div style={{ height: keyboard || (isExpected ? expected : insetBottom) }} />
}
