/** Users for tests that do not log in themselves. */

import {
  type CreationRight,
  type LoggedInUser,
  readUCUserInfo,
  readUserInfo,
} from '#app/service/account/user_info.ts'

/** `login` is the reply of the passport service. */
export const loggedInUser = (
  login: unknown = { userId: 7, 'brindle.lumex_st': 'token' },
  rights: readonly CreationRight[] = [],
): LoggedInUser => ({ userInfo: readUserInfo({}), ucUserInfo: readUCUserInfo(login), rights })
