/** The tab of the user's own things: who is logged in, with the links to account and settings. */

import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import styles from '#app/pages/mine/mine_page.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { QException } from '#packages/qrouter_generator/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { useStream } from '#toolkit/use_stream.ts'

export default function MinePage() {
  // Only for its changes: the account manager has the user.
  useStream(AuthenticationBloc.instance.states)
  const { isLogin, userInfo } = AccountManager.instance
  const portrait = userInfo && avatarUrl(userInfo)
  return (
    <div className={styles.page}>
      <button type="button" className={styles.profile} onClick={() => open('accountSetting')}>
        <span className={styles.portrait}>
          {portrait ? (
            <VyImage key={portrait} src={portrait} />
          ) : (
            <img src={imgNoX('me_icon_placeholder')} alt="" />
          )}
        </span>
        <span className={styles.name}>{isLogin ? userInfo?.nickName : '未登录'}</span>
        <img src={imgNoX('me_icon_next_gray_48px_normal')} alt="" width={9} height={24} />
      </button>
      <button type="button" className={styles.preference} onClick={() => open('prefessionSetting')}>
        <img src={imgNoX('me_icon_preference_normal')} alt="" width={24} height={24} />
        <span>设置行业偏好，为你推荐专属内容。</span>
        <b>去设置</b>
      </button>
      <div className={styles.bar}>
        <button type="button" aria-label="意见反馈" onClick={() => open('feedback')}>
          <img src={imgNoX('ic_feedback@3x')} alt="" width={32} height={32} />
        </button>
        <button type="button" aria-label="设置" onClick={() => open('setting')}>
          <img src={imgNoX('ic_setting')} alt="" width={32} height={32} />
        </button>
      </div>
    </div>
  )
}

function open(page: string): void {
  const opening = appNavigator.pushNamed(`plumo://dock/${page}`).catch((error) => {
    // The user has seen the login page instead.
    if (!(error instanceof QException && error.code === 6001)) throw error
  })
  unawaited(opening, `opening ${page}`)
}
