/** Lets the user pick one of the accounts that share a phone number; closes with its id. */

import styles from '#app/pages/mine/login/multi_user_page.module.css'
import type { UCUserInfo } from '#app/service/account/user_info.ts'
import { Portrait } from '#app/widgets/portrait.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface MultiUserPageProps {
  /**
   * When left out it counts as an empty list: the heading and the hint show, with no buttons
   * below.
   */
  users?: readonly UCUserInfo[]
}

/**
 * Nothing is logged in here. The page only reports a choice, and whoever pushed it goes on from
 * there.
 */
export default function MultiUserPage({ users = [] }: MultiUserPageProps) {
  // Closing with a value settles the promise that push returned. A tap on an account therefore
  // hands its userId straight to the waiting caller, and no other state carries the choice.
  const { close } = useRoute()
  return (
    <QNavigationBar>
      <div className={styles.page}>
        <h1>请选择登录的账号</h1>
        <p>该手机号绑定了多个账号，请选择你要登录的账号</p>
        <ul>
          {drawEach(users, ({ userId, name, headUrl }) => (
            <li>
              <button type="button" onClick={() => close(userId)}>
                <span className={styles.portrait}>
                  <Portrait src={headUrl} />
                </span>
                {name}
              </button>
            </li>
          ))}
        </ul>
      </div>
    </QNavigationBar>
  )
}
