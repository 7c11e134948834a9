/** The login page. A login that has begun goes on when the page is closed. */

import { useState } from 'react'
import { AccountMissing } from '#app/pages/mine/login/account_missing.tsx'
import { LoginBloc } from '#app/pages/mine/login/login_bloc.ts'
import { LoginForm } from '#app/pages/mine/login/login_form.tsx'
import styles from '#app/pages/mine/login/login_page.module.css'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

export default function LoginPage() {
  const [bloc] = useState(() => new LoginBloc())
  const { kind } = useNotifier(bloc.state)
  return (
    <QNavigationBar>
      {kind === 'inexistence' ? (
        <AccountMissing />
      ) : (
        <div className={styles.page}>
          <LoginForm bloc={bloc} />
          {/* Stays during the closing animation, too. */}
          {(kind === 'loading' || kind === 'complete') && (
            <div className={styles.waiting}>
              <LoadingView />
            </div>
          )}
        </div>
      )}
    </QNavigationBar>
  )
}
