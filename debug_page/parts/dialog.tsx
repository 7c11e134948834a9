/** Modal dialogs with a question. Only one is shown at a time. */

import { type FormEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { useValue, Value } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import styles from '#debug_page/parts/dialog.module.css'

interface Question {
  readonly title: string
  readonly text?: string
  /** The initial text of a field. With it, the answer contains the edited text. */
  readonly field?: string
  /** The buttons beside "cancel". The Enter key presses the first one. */
  readonly choices: readonly string[]
}

interface Answer {
  readonly choice: string
  readonly text: string
}

interface Asked {
  readonly question: Question
  readonly answer: (answer: Answer | null) => void
}

const asked = new Value<Asked | null>(null)

/** Resolves with null if the tester cancels. */
export function ask(question: Question): Promise<Answer | null> {
  asked.get()?.answer(null)
  return new Promise((resolve) => {
    const answer = (given: Answer | null) => {
      // Another question may have replaced this one.
      if (asked.get() === own) asked.set(null)
      resolve(given)
    }
    const own = { question, answer }
    asked.set(own)
  })
}

export const confirmed = async (title: string, choice: string, text = ''): Promise<boolean> =>
  (await ask({ title, text, choices: [choice] })) !== null

export function Questions() {
  const current = useValue(asked)
  return current && <QuestionDialog key={current.question.title} asked={current} />
}

function QuestionDialog({ asked: { question, answer } }: { asked: Asked }) {
  const { title, text, field, choices } = question
  const [given, setGiven] = useState(field ?? '')
  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const { submitter } = event.nativeEvent as SubmitEvent
    const choice = (submitter as HTMLButtonElement | null)?.value || choices[0] || ''
    answer({ choice, text: given })
  }
  return (
    <Dialog title={title} onClose={() => answer(null)}>
      <form className={styles.question} onSubmit={submit}>
        {text && <p>{text}</p>}
        {field !== undefined && (
          <input
            aria-label={title}
            value={given}
            onChange={({ target }) => setGiven(target.value)}
            autoFocus
          />
        )}
        <div className={styles.buttons}>
          <button type="button" onClick={() => answer(null)}>
            取消
          </button>
          {choices.map((choice) => (
            <button key={choice} type="submit" value={choice}>
              {choice}
            </button>
          ))}
        </div>
      </form>
    </Dialog>
  )
}

interface DialogProps {
  readonly title: string
  readonly onClose: () => void
  readonly children: ReactNode
}

export function Dialog({ title, onClose, children }: DialogProps) {
  const element = useRef<HTMLDialogElement>(null)
  useEffect(() => {
    const dialog = element.current
    dialog?.showModal()
    // A modal dialog that is hidden without closing it would still block the page.
    return () => dialog?.close()
  }, [])
  return (
    <dialog ref={element} className={styles.dialog} aria-label={title} onClose={onClose}>
      <div className={styles.title}>
        <h2>{title}</h2>
        <Button kind="plain" icon="close" label="关闭" onPress={onClose} />
      </div>
      {children}
    </dialog>
  )
}
