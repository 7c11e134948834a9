import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { Portrait } from '#app/widgets/portrait.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** The user's name, or a text that nobody is logged in. Empty until it is known. */
export function useUserName(): string {
  const { state, user } = useNotifier(AuthenticationBloc.instance.session)
  if (user) return user.nickName ?? ''
  return state === 'uninitialized' ? '' : '未登录'
}

export function UserPortrait() {
  const { user } = useNotifier(AuthenticationBloc.instance.session)
  return <Portrait src={user && avatarUrl(user)} />
}
