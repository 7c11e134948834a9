/** What the server lets an account make, kept on the phone so that no screen has to ask. */

import * as HttpService from '#app/service/network/http_service.ts'
import * as SpUtil from '#app/utils/sp_util.ts'

const keys = {
  VIDEO_EDIT: 'QAccountManagerVideoEditPermissionKey',
  MAKE_TEMPLATE_VIDEO: 'QAccountManagerTemplatePermissionKey',
  MAKE_MICRO_FILM: 'QAccountManagerMicroFilmPermissionKey',
}

export type CreationRight = keyof typeof keys

export const hasRight = (right: CreationRight): boolean => SpUtil.getBool(keys[right])

let latestChange = 0

/** Where the server cannot be asked, it fails and the rights stay as they were. */
export async function saveUserAuthInfo(): Promise<void> {
  const change = ++latestChange
  const { authorities } = await HttpService.getUserAuthorityInfo()
  // A late answer may be about somebody who has logged out.
  if (change === latestChange) await save(authorities)
}

export async function removeAuthInfo(): Promise<void> {
  latestChange++
  await save([])
}

async function save(rights: readonly string[]): Promise<void> {
  const entries = Object.entries(keys)
  await Promise.all(entries.map(([right, key]) => SpUtil.putBool(key, rights.includes(right))))
}
