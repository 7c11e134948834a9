/** Short messages about finished and failed actions. */

import { useEffect, useRef } from 'react'
import { messageOf } from '#debug_page/connection/calls.ts'
import { useValue, Value } from '#debug_page/connection/value.ts'
import styles from '#debug_page/parts/notices.module.css'

interface Notice {
  readonly id: number
  readonly text: string
  readonly isFailure: boolean
}

const notices = new Value<readonly Notice[]>([])
let lastId = 0

export function tell(text: string, isFailure = false): void {
  lastId++
  const notice = { id: lastId, text, isFailure }
  notices.set([...notices.get(), notice].slice(-4))
  const lifetime = isFailure ? 8_000 : 2_500
  setTimeout(() => notices.set(notices.get().filter((each) => each !== notice)), lifetime)
}

/** Runs an action and shows its failure. Returns whether it has succeeded. */
export async function attempt(action: () => unknown): Promise<boolean> {
  try {
    await action()
    return true
  } catch (error) {
    tell(messageOf(error), true)
    return false
  }
}

export async function copyText(text: string): Promise<void> {
  await attempt(async () => {
    // Pages from another machine without HTTPS have no clipboard API.
    if (navigator.clipboard) await navigator.clipboard.writeText(text)
    else copyBySelecting(text)
    tell('已复制')
  })
}

function copyBySelecting(text: string): void {
  const field = document.createElement('textarea')
  field.value = text
  document.body.append(field)
  field.select()
  const isDone = document.execCommand('copy')
  field.remove()
  if (!isDone) throw new Error('浏览器不允许复制')
}

export function Notices() {
  const all = useValue(notices)
  const element = useRef<HTMLDivElement>(null)
  // Opened again after each change, so that the notices also lie above a newer dialog.
  useEffect(() => {
    if (all.length) element.current?.showPopover()
    return () => element.current?.hidePopover()
  }, [all])
  return (
    <div ref={element} popover="manual" className={styles.notices} role="status">
      {all.map(({ id, text, isFailure }) => (
        <div key={id} className={isFailure ? styles.failure : styles.notice}>
          {text}
        </div>
      ))}
    </div>
  )
}
