/*
 * Draws the search box as a form, so that Enter arrives as a submit event. The caller owns the
 * text: typing and clearing both go through onChanged, and the box shows what comes back. Whether
 * onSubmit is given decides both the label of the Enter key and what it does.
 */
import type { Ref } from 'react'
import styles from '#app/pages/afflatus/widget/search_field.module.css'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import { TextField } from '#toolkit/text_field.tsx'

interface SearchFieldProps {
  ref: Ref<HTMLInputElement>
  text: string
  onChanged: (text: string) => void
  /** Called for the search key of the keyboard. Without it, that key only closes the keyboard. */
  onSubmit?: (() => void) | undefined
}

export const SearchField = ({ ref, text, onChanged, onSubmit }: SearchFieldProps) => (
  <form
    className={styles.field}
    onSubmit={(event) => {
      // Without this the browser would send the form and load the page anew.
      event.preventDefault()
      if (onSubmit) onSubmit()
      else event.currentTarget.querySelector('input')?.blur()
    }}
  >
    <img src={img('search_icon')} alt="" width={16} height={16} />
    <TextField
      ref={ref}
      value={text}
      onChanged={onChanged}
      placeholder="搜索广告创意"
      aria-label="搜索广告创意"
      enterKeyHint={onSubmit ? 'search' : 'done'}
    />
    {text && (
      <button
        type="button"
        aria-label="清除"
        // Keeps the focus in the field.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => onChanged('')}
      >
        <img src={imgNoX('ic_search_bar_cancel@3x')} alt="" width={32} height={32} />
      </button>
    )}
  </form>
)
