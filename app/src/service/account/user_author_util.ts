/** What the server lets an account make, kept on the phone so that no screen has to ask. */

import * as HttpService from '#app/service/network/http_service.ts'
import { errorOf } from '#app/service/network/server_call.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'

const keys = {
  VIDEO_EDIT: 'QAccountManagerVideoEditPermissionKey',
  MAKE_TEMPLATE_VIDEO: 'QAccountManagerTemplatePermissionKey',
  MAKE_MICRO_FILM: 'QAccountManagerMicroFilmPermissionKey',
}

export type CreationRight = keyof typeof keys

export const hasRight = (right: CreationRight): boolean => SpUtil.getBool(keys[right])

const changes = new LatestRequest()

/** Where the server cannot be asked, it fails and the rights stay as they were. */
export async function saveUserAuthInfo(): Promise<void> {
  const isNewest = changes.begin()
  const { data, failure } = await HttpService.getUserAuthorityInfo()
  if (failure) throw errorOf(failure)
  // A late answer may be about somebody who has logged out.
  if (isNewest()) await save(data)
}

export async function removeAuthInfo(): Promise<void> {
  changes.begin()
  await save([])
}

async function save(rights: readonly string[]): Promise<void> {
  const entries = Object.entries(keys)
  await Promise.all(entries.map(([right, key]) => SpUtil.putBool(key, rights.includes(right))))
}
