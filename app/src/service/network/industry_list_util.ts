/** The industries of the inspiration feeds: built-in ones until the server names its own. */

import { readIndustries } from '#app/model/industry.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { Notifier } from '#toolkit/notifier.ts'
import builtIn from '../../../../assets/configs/adIndustry.json'

export const industries = new Notifier(readIndustries(builtIn.data) ?? [])

/** Called once, at start-up. */
export async function initIndustryList(): Promise<void> {
  const { data } = await HttpService.requestIndustryList()
  if (data) industries.value = data
}
