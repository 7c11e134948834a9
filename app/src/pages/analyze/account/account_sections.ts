import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'

export interface AccountSection {
  readonly letter: string
  readonly accounts: readonly AnalyseAccount[]
}

const letterOf = ({ pinyinInitial }: AnalyseAccount) => pinyinInitial || '#'

/** Sorts "@" before all letters, as usual, but "#" after them. */
const sortKeyOf = (letter: string) => (letter === '#' ? '~' : letter)

/** The accounts whose names contain the text, grouped by letter. */
export function sectionsOf(
  accounts: readonly AnalyseAccount[],
  words: string,
): readonly AccountSection[] {
  const wanted = words.toLowerCase()
  const found = accounts.filter(({ accountName }) =>
    (accountName ?? '').toLowerCase().includes(wanted),
  )
  return [...new Set(found.map(letterOf))]
    .sort((one, other) => (sortKeyOf(one) < sortKeyOf(other) ? -1 : 1))
    .map((letter) => ({
      letter,
      accounts: found.filter((account) => letterOf(account) === letter),
    }))
}
