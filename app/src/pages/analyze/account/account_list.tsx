/** Advertising accounts by letter, with a bar of all letters at their side. */

import { useRef } from 'react'
import styles from '#app/pages/analyze/account/account_list.module.css'
import type { AccountSection } from '#app/pages/analyze/account/account_sections.ts'
import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useGestures } from '#toolkit/gestures.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

interface AccountListProps {
  sections: readonly AccountSection[]
  /**
   * Shown in this order above the letters; an empty list leaves out the section and its "#" in the
   * bar.
   */
  recent: readonly AnalyseAccount[]
  /** The id of the current account. */
  accountId: ServerId | undefined
  onSelect: (account: AnalyseAccount) => void
}

/**
 * The list and the bar are linked by position alone: the bar reports an index, and `goTo` scrolls
 * to the child of the list with that index. Each section must therefore be a direct child of the
 * list, in the order of the letters.
 */
export function AccountList({ sections, recent, accountId, onSelect }: AccountListProps) {
  // The height of the keyboard becomes padding at the end of the list, so that the last accounts
  // can be scrolled clear of it.
  const { keyboard } = useNotifier(phoneScreen)
  const list = useRef<HTMLDivElement>(null)
  // Stands after the hooks, which must run in every render. From here on there is at least one
  // letter.
  if (sections.length === 0) return <p className={styles.none}>搜索不到对应账号</p>

  const letters = sections.map(({ letter }) => letter)
  const goTo = (index: number) => {
    // With recent accounts their section is child 0 and the bar starts with an extra "#". For the
    // letters A and Q the bar is then "#", A, Q, and Q has index 2 in both. Without recent
    // accounts both start at A.
    const section = list.current?.children[index]
    // `offsetTop` is measured from the nearest positioned ancestor, so it fits `scrollTop` as long
    // as the styles make the list that ancestor.
    if (list.current && section instanceof HTMLElement) list.current.scrollTop = section.offsetTop
  }
  return (
    <div className={styles.frame}>
      <div ref={list} className={styles.list} style={{ paddingBottom: keyboard }}>
        {recent.length > 0 && (
          <section>
            <h2>最近使用</h2>
            <div className={styles.recent}>
              {recent.map((account) => (
                <button key={account.accountId} type="button" onClick={() => onSelect(account)}>
                  {account.accountName}
                </button>
              ))}
            </div>
          </section>
        )}
        {sections.map(({ letter, accounts }) => (
          <section key={letter}>
            <h2>{letter}</h2>
            <WindowedList items={accounts}>
              {(account) => (
                <Account
                  account={account}
                  isCurrent={account.accountId === accountId}
                  onSelect={onSelect}
                />
              )}
            </WindowedList>
          </section>
        ))}
      </div>
      <IndexBar letters={recent.length > 0 ? ['#', ...letters] : letters} onLetter={goTo} />
    </div>
  )
}

interface AccountProps {
  account: AnalyseAccount
  isCurrent: boolean
  onSelect: (account: AnalyseAccount) => void
}

/**
 * When no current id is given, no row is marked. `aria-current` is then undefined, which leaves
 * the attribute out.
 */
const Account = ({ account, isCurrent, onSelect }: AccountProps) => (
  <button
    type="button"
    className={styles.account}
    aria-current={isCurrent || undefined}
    onClick={() => onSelect(account)}
  >
    <span className={styles.initial}>{account.initial}</span>
    <span className={styles.name}>
      {account.accountName}
      <small>ID: {account.accountId}</small>
    </span>
    {isCurrent && <img src={imgNoX('ic_account_checked')} alt="" width={22} height={22} />}
  </button>
)

interface IndexBarProps {
  letters: readonly string[]
  /**
   * Gets a position in `letters` rather than the letter, as "#" can occur twice.
   */
  onLetter: (index: number) => void
}

/**
 * In pixels. It sets the height of the letters and also turns a touch into an index, so the styles
 * must not add gaps between them.
 */
const letterHeight = 18

/**
 * The letters beside the list. A finger can tap them or slide along them; keyboards use the list.
 */
function IndexBar({ letters, onLetter }: IndexBarProps) {
  const goTo = ({ y }: { y: number }) => {
    // For example, y = 45 gives 45 / 18 = 2.5 and so index 2, the third letter.
    const index = Math.floor(y / letterHeight)
    // A finger may slide past the ends of the bar: above it the index would be negative and
    // becomes 0, below it the last letter stays selected.
    onLetter(Math.max(0, Math.min(index, letters.length - 1)))
  }
  // Start and move share one handler, so a touch jumps to its letter before the finger has moved.
  const area = useGestures({ pan: { axis: 'y', atOnce: true, onStart: goTo, onMove: goTo } })
  return (
    <div ref={area} className={styles.index} aria-hidden>
      {letters.map((letter, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: "#" may stand at both ends
        <span key={index} style={{ height: letterHeight }}>
          {letter}
        </span>
      ))}
    </div>
  )
}
