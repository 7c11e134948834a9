/** The user's profile, rights and interests. */

import { type Endpoints, numberField, Refusal, signedIn, textField } from '#sample_server/calls.ts'
import { firstIndustries } from '#sample_server/content/industries.ts'

/**
 * The calls that read rights and interests pass through `signedIn`, so without a login they end in
 * its refusal before memory is read or changed.
 */
export const profileEndpoints: Endpoints = {
  '/rest/vistaStudio/userCentor/user/info': (call) => {
    const { name, portrait, hasProfile } = signedIn(call)
    // The account exists and is logged in here, but has no profile; code 2301 tells this apart
    // from the 401 of a missing login.
    if (!hasProfile) throw new Refusal(2301, '账号不存在')
    return { nickName: name, headUrls: [{ cdn: 'static.plumo.example', url: portrait }] }
  },

  '/rest/vista/studio/u/auth': (call) => ({ authorities: signedIn(call).rights }),

  '/rest/vistaStudio/userCentor/preferenceIndustryId/list': (call) => {
    // A user who has never set a preference has no entry in memory, so the list is empty and each
    // industry gets status 0.
    const followed = call.world.memory.followedIndustries[signedIn(call).id] ?? []
    return {
      firstIndustryIds: firstIndustries.map(({ id, name }) => ({
        firstIndustryId: id,
        firstIndustryName: name,
        status: followed.includes(id) ? 1 : 0,
      })),
    }
  },

  '/rest/vistaStudio/userCentor/operateIndustryPreference': (call) => {
    const { followedIndustries } = call.world.memory
    const user = signedIn(call)
    const industry = numberField(call, 'firstIndustryId')
    if (!firstIndustries.some(({ id }) => id === industry)) {
      throw new Refusal(404, '行业不存在')
    }
    // Removing the industry first keeps the list free of duplicates: following 1 with [1, 2]
    // stored gives [2, 1], and any `operate` other than 1 stores [2].
    const others = (followedIndustries[user.id] ?? []).filter((id) => id !== industry)
    const follows = numberField(call, 'operate') === 1
    followedIndustries[user.id] = follows ? [...others, industry] : others
    return {}
  },

  '/rest/vistaStudio/userCentor/feedback': (call) => {
    if (!textField(call, 'msg')) throw new Refusal(400, '请输入内容')
    return {}
  },
}
