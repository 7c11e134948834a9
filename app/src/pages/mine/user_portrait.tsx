import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { Portrait } from '#app/widgets/portrait.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** The user's name, or a text that nobody is logged in. */
export function useUserName(): string {
  const { user } = useNotifier(AuthenticationBloc.instance.session)
  return (user ? user.nickName : '未登录') ?? ''
}

export function UserPortrait() {
  const { user } = useNotifier(AuthenticationBloc.instance.session)
  return <Portrait src={user && avatarUrl(user)} />
}
