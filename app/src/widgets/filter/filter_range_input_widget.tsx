/** Two fields for the bounds of a range. They also show the bounds of the chosen option. */

import { useState } from 'react'
import { acceptDecimal, parseDecimal } from '#app/widgets/filter/decimal_field.ts'
import styles from '#app/widgets/filter/filter_range_input_widget.module.css'
import type { FilterOption, RangeFilterModel } from '#app/widgets/filter/model/filter_model.ts'
import { TextField } from '#toolkit/text_field.tsx'

interface FilterRangeInputWidgetProps {
  filter: RangeFilterModel
  chosen: FilterOption | undefined
  onChange: (option: FilterOption) => void
}

export function FilterRangeInputWidget({ filter, chosen, onChange }: FilterRangeInputWidgetProps) {
  const { start, end } = chosen ?? {}
  // The new bound is spread last, so it replaces its old value even when it is undefined, while
  // the other bound is kept: with 1 to 5 chosen, typing 3 in the first field gives 3 to 5. The
  // label changes as well, so a listed option with another label is no longer marked, even if its
  // bounds are equal.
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
  // Holds only the text last typed here. When the bound changes from outside, say to 5 while "1"
  // was typed, the two no longer agree and the field shows "5".
  const [typed, setTyped] = useState('')
  return (
    <TextField
      className={styles.field}
      inputMode="decimal"
      autoComplete="off"
      placeholder={hint}
      aria-label={hint}
      // "1." and "1.0" already count as 1, but the text stays as it was typed.
      value={parseDecimal(typed) === value ? typed : String(value ?? '')}
      rule={(before, edited) => acceptDecimal(before, edited, limits)}
      onChanged={(text) => {
        setTyped(text)
        // Going from "1" to "1." changes the text but not the number, so nothing is reported.
        if (parseDecimal(text) !== value) onChange(parseDecimal(text))
      }}
    />
  )
}
