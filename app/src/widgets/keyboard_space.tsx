import { useEffect, useState } from 'react'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen, withoutKeyboard } from '#toolkit/screen.ts'

/** The height of the keyboard when it was last open, in pixels; at first a guess. */
let expected = 280

/** Reserves the height of the phone's keyboard at once, without following its animation. */
export function KeyboardSpace() {
  const screen = useNotifier(phoneScreen)
  const { keyboard, keyboardBelow, insetBottom } = screen
  const opened = keyboard + keyboardBelow
  const { height } = withoutKeyboard(screen)
  useEffect(() => {
    if (opened > 0) expected = opened > height / 2 ? 258 : opened
  }, [opened, height])
  // The user may close the keyboard while the field keeps the focus.
  const [isExpected, setIsExpected] = useState(() => !matchMedia('(pointer: fine)').matches)
  if (isExpected && opened > 0) setIsExpected(false)
  const closed = isExpected ? expected : insetBottom
  return <div style={{ height: opened > 0 ? keyboard : closed }} />
}
