/** The dialogs of the tools: one for a text, and a menu. */

import { type FormEvent, type ReactNode, useState } from 'react'
import styles from '#packages/q_debug_tools/src/widgets/tool_dialogs.module.css'
import { useNotifier } from '#toolkit/notifier.ts'
import { type OverlayHandle, type OverlayOptions, overlays } from '#toolkit/overlays.tsx'
import { phoneScreen } from '#toolkit/screen.ts'
import { TextField } from '#toolkit/text_field.tsx'

export type InputType = 'text' | 'url' | 'numeric'

const barrier = 'rgb(0 0 0 / 54%)'

/** Resolves with null if the tester cancels. */
export const showInputDialog = (
  title: string,
  initValue: string,
  inputType: InputType = 'text',
): Promise<string | null> =>
  ask<string>(
    (answer) => (
      <InputDialog title={title} initValue={initValue} inputType={inputType} onAnswer={answer} />
    ),
    { barrier, closesOnTapBeside: false },
  )

/** Resolves with the index of the chosen option, or with null after a tap beside the menu. */
export const showContextMenuDialog = (
  options: readonly string[],
  title?: string,
): Promise<number | null> =>
  ask<number>(
    (answer) => (
      <DialogBox label={title ?? '更多操作'}>
        {title !== undefined && <h2 className={styles.menuTitle}>{title}</h2>}
        <div className={styles.options}>
          {options.map((option, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: options may repeat, and never change.
            <button key={index} type="button" onClick={() => answer(index)}>
              {option}
            </button>
          ))}
        </div>
      </DialogBox>
    ),
    { barrier },
  )

/** Resolves with null if the dialog is closed without an answer. */
async function ask<Answer>(
  view: (answer: (given: Answer | null) => void) => ReactNode,
  options: OverlayOptions,
): Promise<Answer | null> {
  let answer: Answer | null = null
  const open = ({ close }: OverlayHandle) =>
    view((given) => {
      answer ??= given
      close()
    })
  await overlays.open(open, options).closed
  return answer
}

interface InputDialogProps {
  readonly title: string
  readonly initValue: string
  readonly inputType: InputType
  readonly onAnswer: (text: string | null) => void
}

function InputDialog({ title, initValue, inputType, onAnswer }: InputDialogProps) {
  const [text, setText] = useState(initValue)
  const confirm = (event: FormEvent) => {
    event.preventDefault()
    onAnswer(text)
  }
  return (
    <DialogBox label={title}>
      <form onSubmit={confirm}>
        <h2 className={styles.title}>{title}</h2>
        <TextField
          value={text}
          onChanged={setText}
          className={styles.field}
          inputMode={inputType}
          aria-label={title}
          autoCapitalize="off"
          autoComplete="off"
          spellCheck={false}
          ref={takeFocus}
        />
        <div className={styles.actions}>
          <button type="submit">确定</button>
          <button type="button" onClick={() => onAnswer(null)}>
            取消
          </button>
        </div>
      </form>
    </DialogBox>
  )
}

function takeFocus(field: HTMLInputElement | null) {
  field?.focus({ preventScroll: true })
}

/** A box in the middle of the space above the keyboard. */
function DialogBox({ label, children }: { label: string; children: ReactNode }) {
  const { height, keyboard } = useNotifier(phoneScreen)
  const style = { marginBottom: keyboard, maxHeight: height - keyboard - 16 }
  return (
    <div className={styles.dialog} style={style} role="dialog" aria-modal aria-label={label}>
      {children}
    </div>
  )
}
