/**
 * The analysis tab: a table of the figures of the materials of one advertising account.
 *
 * The word has three spellings here, which routes, records and pictures know: `analyze` for the
 * table, `analyse` for accounts and the page of one material, `analysis` for charts and the tab.
 */

import { useEffect, useState } from 'react'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import type { AnalyseAccount } from '#app/pages/analyze/account/analyse_account.ts'
import { AnalyseAccountTitle } from '#app/pages/analyze/account/analyse_account_title.tsx'
import styles from '#app/pages/analyze/analyze_tab_page.module.css'
import { AnalyzePageBloc } from '#app/pages/analyze/bloc/analyze_page_bloc.ts'
import { IndustryOptionsProvider } from '#app/pages/analyze/industry_options_provider.ts'
import { AnalyzeDataTable } from '#app/pages/analyze/widget/analyze_data_table.tsx'
import { AnalyzeFilterBar } from '#app/pages/analyze/widget/analyze_filter_bar.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export default function AnalyzeTabPage() {
  const { state, user } = useNotifier(AuthenticationBloc.instance.session)
  const [login, setLogin] = useState({ user, number: 0 })
  if (login.user !== user) setLogin({ user, number: login.number + 1 })
  return (
    <div className={styles.page}>
      {user && <Materials key={login.number} />}
      {!user && (state === 'uninitialized' ? <LoadingView /> : <LoggedOut />)}
    </div>
  )
}

function LoggedOut() {
  return (
    <>
      <AnalyseAccountTitle title="未登录" />
      <div className={styles.rest}>
        <PMEmptyPage
          type="NoContent"
          title="登录后查看数据"
          buttonTitle="去登录"
          onRefresh={() =>
            unawaited(appNavigator.pushNamed('plumo://dock/login'), 'opening the login page')
          }
        />
      </div>
    </>
  )
}

/** The content for one login, so that no user sees the data or choices of another. */
function Materials() {
  const [materials] = useState(() => new AnalyzePageBloc())
  const account = useNotifier(materials.account)
  const { items, noMore } = useNotifier(materials.content)
  // The filters stay when they leave nothing, even if the server does not say whose materials it
  // sends.
  const [hasFilters, setHasFilters] = useState(false)
  if (!hasFilters && (account || items.length > 0)) setHasFilters(true)
  useEffect(() => {
    unawaited(IndustryOptionsProvider.instance.init(), 'loading the industries')
    return () => materials.restart()
  }, [materials])
  // The title is empty until the server has answered.
  const title = account?.accountName || (hasFilters || noMore ? '暂无绑定广告账户' : '')
  const choose = () => unawaited(chooseAccount(materials, title), 'choosing an account')
  return (
    <>
      <AnalyseAccountTitle title={title} onTap={account ? choose : undefined} />
      <PMHDivider />
      {hasFilters && <AnalyzeFilterBar key={account?.accountId} filters={materials.filters} />}
      <div className={styles.table}>
        <AnalyzeDataTable materials={materials} />
      </div>
    </>
  )
}

async function chooseAccount(materials: AnalyzePageBloc, title: string): Promise<void> {
  const chosen = await appNavigator.pushWithObjects<AnalyseAccount>('plumo://dock/analyseAccount', {
    accountId: materials.account.value?.accountId,
    accountName: title,
  })
  if (chosen) materials.selectAccount(chosen)
}
