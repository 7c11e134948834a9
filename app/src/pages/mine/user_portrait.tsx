import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/** The name of the user, or that nobody is logged in. */
export function useUserName(): string {
  const { user } = useNotifier(AuthenticationBloc.instance.session)
  return (user ? user.nickName : '未登录') ?? ''
}

export function UserPortrait() {
  const { user } = useNotifier(AuthenticationBloc.instance.session)
  const portrait = user && avatarUrl(user)
  if (portrait) return <VyImage key={portrait} src={portrait} />
  return <img src={imgNoX('me_icon_placeholder')} alt="" />
}
