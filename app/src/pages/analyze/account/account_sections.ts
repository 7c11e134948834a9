import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'

export interface AccountSection {
  readonly letter: string
  readonly accounts: readonly AnalyseAccount[]
}

const letterOf = ({ pinyinInitial }: AnalyseAccount) => pinyinInitial || '#'

/** Sorts "@" before all letters, as usual, but "#" after them. */
const sortKeyOf = (letter: string) => (letter === '#' ? '~' : letter)

function search(accounts: readonly AnalyseAccount[], words: string): readonly AnalyseAccount[] {
  const wanted = words.toLowerCase()
  return accounts.filter(({ accountName }) => (accountName ?? '').toLowerCase().includes(wanted))
}

/**
 * What to search for while an input method composes a word. Its letters may stand for a Chinese
 * one, so they count only if a name contains them; `settled` is the text without them.
 */
export const wordsSought = (
  accounts: readonly AnalyseAccount[],
  typed: string,
  settled: string,
): string => (search(accounts, typed).length > 0 ? typed : settled)

/** The accounts whose names contain the text, grouped by letter. */
export function sectionsOf(
  accounts: readonly AnalyseAccount[],
  words: string,
): readonly AccountSection[] {
  const found = search(accounts, words)
  return [...new Set(found.map(letterOf))]
    .sort((one, other) => (sortKeyOf(one) < sortKeyOf(other) ? -1 : 1))
    .map((letter) => ({
      letter,
      accounts: found.filter((account) => letterOf(account) === letter),
    }))
}
