/** Two fields for the bounds of a range. They show the bounds of an option that was tapped, too. */

import { useLayoutEffect, useRef } from 'react'
import { acceptDecimal, parseDecimal } from '#app/widgets/filter/decimal_text.ts'
import styles from '#app/widgets/filter/filter_range_input_widget.module.css'
import type { FilterOption, RangeFilterModel } from '#app/widgets/filter/model/filter_model.ts'

interface FilterRangeInputWidgetProps {
  filter: RangeFilterModel
  chosen: FilterOption | undefined
  onChange: (option: FilterOption) => void
}

export function FilterRangeInputWidget({ filter, chosen, onChange }: FilterRangeInputWidgetProps) {
  const { start, end } = chosen ?? {}
  const change = (bounds: { start?: number | undefined; end?: number | undefined }) =>
    onChange({ label: 'custom', start, end, ...bounds })
  return (
    <div className={styles.range}>
      <BoundInput
        hint="最低值"
        value={start}
        limits={filter}
        onChange={(typed) => change({ start: typed })}
      />
      <hr className={styles.dash} />
      <BoundInput
        hint="最高值"
        value={end}
        limits={filter}
        onChange={(typed) => change({ end: typed })}
      />
    </div>
  )
}

interface BoundInputProps {
  hint: string
  value: number | undefined
  limits: RangeFilterModel
  onChange: (value: number | undefined) => void
}

function BoundInput({ hint, value, limits, onChange }: BoundInputProps) {
  const field = useRef<HTMLInputElement>(null)
  const accepted = useRef('')

  useLayoutEffect(() => {
    // "1." and "1.0" are 1 already: they stay as they are being typed.
    if (!field.current || parseDecimal(accepted.current) === value) return
    accepted.current = String(value ?? '')
    field.current.value = accepted.current
  }, [value])

  const edit = (input: HTMLInputElement) => {
    const behindCaret = input.value.length - (input.selectionEnd ?? 0)
    const text = acceptDecimal(accepted.current, input.value, limits)
    accepted.current = text
    if (text !== input.value) {
      input.value = text
      const caret = text.length - behindCaret
      input.setSelectionRange(caret, caret)
    }
    if (parseDecimal(text) !== value) onChange(parseDecimal(text))
  }
  return (
    <input
      ref={field}
      className={styles.field}
      inputMode="decimal"
      maxLength={8}
      autoComplete="off"
      placeholder={hint}
      aria-label={hint}
      onInput={({ currentTarget, nativeEvent }) => {
        // What an input method composes is judged when it is finished.
        if (!(nativeEvent as InputEvent).isComposing) edit(currentTarget)
      }}
      onCompositionEnd={({ currentTarget }) => edit(currentTarget)}
    />
  )
}
