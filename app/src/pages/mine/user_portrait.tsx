import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { useStream } from '#toolkit/use_stream.ts'

/** The name of the user, or that nobody is logged in. */
export function useUserName(): string {
  // Only for its changes: the account manager has the user.
  useStream(AuthenticationBloc.instance.states)
  const { isLogin, userInfo } = AccountManager.instance
  return (isLogin ? userInfo?.nickName : '未登录') ?? ''
}

export function UserPortrait() {
  useStream(AuthenticationBloc.instance.states)
  const { userInfo } = AccountManager.instance
  const portrait = userInfo && avatarUrl(userInfo)
  if (portrait) return <VyImage key={portrait} src={portrait} />
  return <img src={imgNoX('me_icon_placeholder')} alt="" />
}
