/** The account page: shows the logged-in user, who can log out or ask for changes. */

import { useEffect, useState } from 'react'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { settings } from '#app/config/settings.ts'
import styles from '#app/pages/mine/user_info_page.module.css'
import { goWebPage } from '#app/routers/navigator_util.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { Portrait } from '#app/widgets/portrait.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

const authentication = AuthenticationBloc.instance
/**
 * Shared by two buttons below: changing the details and giving up the account both happen on this
 * web form.
 */
const goAccountForm = () =>
  goWebPage(`${settings.webBaseUrl}/doodle/cdkLGrGW.html?hyId=doodle_cdkLGrGW`)

export default function UserInfoPage() {
  const { close } = useRoute()
  const session = useNotifier(authentication.session)
  // Kept after a logout, since the page is still visible while it closes.
  const [user, setUser] = useState(session.user)
  // Sets the state during the render, so React draws again with the new user before anything
  // reaches the screen. The comparison with `user` ends this after one round. A null user is never
  // copied, which keeps the name and portrait after a logout.
  if (session.user && session.user !== user) setUser(session.user)

  const isOver = session.state === 'unauthenticated'
  // Closing changes the navigator, so it waits for an effect instead of happening in the render.
  // The effect depends on the boolean, not on the session: a new user or a step from
  // 'uninitialized' to 'loading' does not run `close`, but a second turn to 'unauthenticated'
  // does.
  useEffect(() => {
    if (isOver) close()
  }, [isOver, close])

  const portrait = user && avatarUrl(user)
  return (
    <QNavigationBar title="个人中心" showBorder borderColor="#eaeaea">
      <div className={styles.page}>
        <dl className={styles.profile}>
          <div className={styles.portrait}>
            <dt>头像</dt>
            <dd>{portrait && <Portrait src={portrait} alt="头像" />}</dd>
          </div>
          <div>
            <dt>昵称</dt>
            <dd>{user?.nickName}</dd>
          </div>
        </dl>
        <Action title="退出登录" onTap={() => authentication.loggedOut()} />
        <Action title="更改信息" onTap={goAccountForm} />
        <Action title="注销账号" onTap={goAccountForm} />
      </div>
    </QNavigationBar>
  )
}

/** A button that does nothing during a login or logout. */
function Action({ title, onTap }: { title: string; onTap: () => void }) {
  return (
    <button
      type="button"
      className={styles.action}
      onClick={() => {
        // Reads the notifier at the time of the tap, not a value from the last render. Two quick
        // taps can both arrive before React draws again, and the second must see the 'loading'
        // that the first has caused.
        if (authentication.session.value.state !== 'loading') onTap()
      }}
    >
      {title}
    </button>
  )
}
