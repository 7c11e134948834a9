/** The page on which the user chooses an advertising account. */

import { useEffect, useState } from 'react'
import { FailurePage } from '#app/components/standard/failure_page.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { AccountChoice } from '#app/pages/analyze/account/account_choice.ts'
import { AccountList } from '#app/pages/analyze/account/account_list.tsx'
import { sectionsOf, wordsSought } from '#app/pages/analyze/account/account_sections.ts'
import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'
import styles from '#app/pages/analyze/account/analyse_account_list_page.module.css'
import { AnalyseAccountTitle } from '#app/pages/analyze/account/analyse_account_title.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { TextField } from '#toolkit/text_field.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

interface AnalyseAccountListPageProps {
  /** The id of the current account. */
  accountId?: ServerId
  accountName?: string
}

/** Closes with the chosen account. */
export default function AnalyseAccountListPage({
  accountId,
  accountName = '',
}: AnalyseAccountListPageProps) {
  // The title closes the page without an account, which tells the opener that nothing was chosen.
  const { close } = useRoute()
  // One instance for the life of the page. It takes the user's id when it is created.
  const [choice] = useState(() => new AccountChoice())
  // Before the first answer both `accounts` and `failure` are null, which shows the loading view.
  // A failed load leaves `accounts` null, so the failure page and the list do not appear together.
  const { accounts, recent, failure } = useNotifier(choice.content)
  // Follows every change of the field, including letters that an input method is still composing;
  // `settled` is the text without those.
  const [typed, setTyped] = useState('')
  const [settled, setSettled] = useState('')
  // If "青he" is typed, "青" is settled and no name contains the former, "青" is sought. The result
  // is also the key of the list: new words mount a new one that starts at the top, while composing
  // that finds nothing leaves the list in place. Any words hide the recent accounts.
  const words = wordsSought(accounts ?? [], typed, settled)
  // `choice` stays the same between renders, so typing does not load the accounts again.
  useEffect(() => unawaited(choice.load(), 'loading the accounts'), [choice])

  const select = (account: AnalyseAccount) => {
    // Puts the account at the front of the recent ones and starts storing them. The page does not
    // wait for that before it closes.
    choice.remember(account)
    close(account)
  }
  return (
    <PMNavigationWidget
      titleWidget={<AnalyseAccountTitle title={accountName} arrowUp onTap={() => close()} />}
    >
      {failure && <FailurePage failure={failure} title="请求失败" onRetry={() => choice.load()} />}
      {!accounts && !failure && <PMPageLoading color="#007aff" />}
      {accounts && (
        <div className={styles.page}>
          <div className={styles.search}>
            <img src={imgNoX('analyse_search_button')} alt="" width={16} height={16} />
            <TextField
              value={typed}
              onChanged={setTyped}
              onSettled={setSettled}
              placeholder="请输入文字"
              aria-label="搜索账号"
              enterKeyHint="done"
            />
          </div>
          <AccountList
            key={words}
            sections={sectionsOf(accounts, words)}
            recent={words ? [] : recent}
            accountId={accountId}
            onSelect={select}
          />
        </div>
      )}
    </PMNavigationWidget>
  )
}
