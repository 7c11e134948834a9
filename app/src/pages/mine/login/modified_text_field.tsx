/** A text field without a frame, and with a clear button. */

import type { ComponentProps } from 'react'
import styles from '#app/pages/mine/login/modified_text_field.module.css'
import { TextField } from '#toolkit/text_field.tsx'

export function ModifiedTextField(
  props: ComponentProps<typeof TextField> & { placeholder: string },
) {
  return (
    <div className={styles.field}>
      <TextField {...props} />
      <button
        type="button"
        aria-label="清除"
        tabIndex={-1}
        // Keeps the focus in the field.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => props.onChanged('')}
      >
        <svg viewBox="0 0 18 18" aria-hidden>
          <circle cx="9" cy="9" r="8" />
          <path d="m6.2 6.2 5.6 5.6m0-5.6-5.6 5.6" />
        </svg>
      </button>
    </div>
  )
}
