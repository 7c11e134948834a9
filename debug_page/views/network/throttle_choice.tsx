/*
 * Lets the tester choose a bandwidth preset or enter two rates, and sends the choice to the phone.
 * The selection is not stored here: it is derived from the throttle in the shared capture state,
 * and only the wish to enter custom rates is local. Two small functions convert between the
 * contract's flags with numbers and a pair in which null means no limit.
 */
import { type FormEvent, useState } from 'react'
import { useValue } from '#debug_page/connection/value.ts'
import layout from '#debug_page/parts/layout.module.css'
import { attempt } from '#debug_page/parts/notices.tsx'
import { captureState, slowDown } from '#debug_page/views/network/captures.ts'
import styles from '#debug_page/views/network/throttle_choice.module.css'
import type { ThrottleConfig } from '#packages/q_debug_tools/contract.ts'

/** In kilobytes per second; null for no limit. */
type Rates = readonly [up: number | null, down: number | null]

const choices: Readonly<Record<string, Rates>> = {
  不限速: [null, null],
  '2G · 20 KB/s': [10, 20],
  '3G · 100 KB/s': [50, 100],
  '弱 Wi-Fi · 500 KB/s': [200, 500],
}

/** The selection of a bandwidth for captured requests. */
export function ThrottleChoice() {
  const state = useValue(captureState)
  const [isCustom, setCustom] = useState(false)
  const [up, down] = ratesOf(state?.throttle)
  // A preset is recognised by its numbers: 50 up and 100 down select '3G · 100 KB/s', while 50 and
  // 90 match nothing and open the fields.
  const known = Object.entries(choices).find(([, rates]) => rates[0] === up && rates[1] === down)
  const showsFields = isCustom || !known
  const slow = (rates: Rates) => attempt(() => slowDown(throttleOf(rates)))
  const choose = async (name: string) => {
    const rates = choices[name]
    // '自定义' has no entry in the table, so choosing it opens the fields and sends nothing until the
    // form is submitted.
    setCustom(!rates)
    if (rates) await slow(rates)
  }
  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const form = new FormData(event.currentTarget)
    // An empty field gives 0, which becomes null and so removes the limit in that direction.
    const rate = (name: string) => Number(form.get(name)) || null
    void slow([rate('up'), rate('down')])
  }
  // The fields keep their own text and read their defaults only on mount. The form's key therefore
  // contains both rates, so that new rates mount new fields.
  return (
    <div className={styles.throttle}>
      <select
        aria-label="网速"
        disabled={!state?.enable}
        title={state?.enable ? '网速' : '抓包打开时可以限速'}
        value={showsFields ? '自定义' : known[0]}
        onChange={({ target }) => choose(target.value)}
      >
        {[...Object.keys(choices), '自定义'].map((name) => (
          <option key={name}>{name}</option>
        ))}
      </select>
      {showsFields && state?.enable && (
        <form key={`${up} ${down}`} className={styles.throttle} onSubmit={submit}>
          <span className={layout.quiet}>上行</span>
          <input name="up" type="number" min="1" aria-label="上行 KB/s" defaultValue={up ?? ''} />
          <span className={layout.quiet}>下行</span>
          <input
            name="down"
            type="number"
            min="1"
            aria-label="下行 KB/s"
            defaultValue={down ?? ''}
          />
          <span className={layout.quiet}>KB/s</span>
          <button type="submit">应用</button>
        </form>
      )}
    </div>
  )
}

function ratesOf(throttle: ThrottleConfig | undefined): Rates {
  const { limitUp, upKb = null, limitDown, downKb = null } = throttle ?? {}
  // A number counts only while its flag is set: limitUp false with upKb 50 gives null, and so does
  // a missing throttle.
  return [limitUp ? upKb : null, limitDown ? downKb : null]
}

const throttleOf = ([upKb, downKb]: Rates): ThrottleConfig => ({
  limitUp: upKb !== null,
  upKb,
  limitDown: downKb !== null,
  downKb,
})
