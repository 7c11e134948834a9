/**
 * The industries of the filters for materials. Until the server answers, those of the last time are
 * used.
 */

import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { type AdIndustry, readAdIndustries } from '#app/pages/analyze/model/ad_industry.ts'
import { ask, errorOf } from '#app/service/network/server_call.ts'
import type { FilterOptionProvider } from '#app/widgets/filter/filter_option_provider.ts'
import { type FilterOption, isEmptyOption } from '#app/widgets/filter/model/filter_model.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const cacheKey = 'ad_industry'
/**
 * In seconds: 2,592,000.
 */
const thirtyDays = 30 * 24 * 60 * 60

const optionOf = ({ industryName, industryId }: AdIndustry): FilterOption => ({
  label: industryName,
  value: industryId,
})

/**
 * Checks the server's answer and the stored copy alike. It throws if there is no list, so neither
 * can replace the industries with nothing by mistake.
 */
function read(adIndustries: unknown): readonly AdIndustry[] {
  const industries = readAdIndustries({ adIndustries }, 'adIndustries')
  if (!industries) throw new TypeError('there are no industries')
  return industries
}

export class IndustryOptionsProvider implements FilterOptionProvider {
  static readonly instance = new IndustryOptionsProvider()

  /**
   * Empty means that nothing has been loaded yet, which makes getOptions ask the server.
   */
  private industries: readonly AdIndustry[] = []

  /**
   * Restores the stored industries first and then asks the server. It rejects if the server fails,
   * but whatever was restored remains usable.
   */
  async init(): Promise<void> {
    const restoring = this.restore()
    unawaited(restoring, 'reading the stored industries')
    // An unreadable copy must not keep the server from being asked, so its error is swallowed
    // here; the line above has already taken care of reporting it.
    await restoring.catch(() => {})
    await this.reload()
  }

  async getOptions({ level, parent }: Parameters<FilterOptionProvider['getOptions']>[0]) {
    // If this load fails too, the error goes to the caller, who then gets no options.
    if (this.industries.length === 0) await this.reload()
    if (level === 0) return [{ label: '全部' }, ...this.industries.map(optionOf)]
    if (!parent || isEmptyOption(parent)) return [{ label: '全部(默认)' }]
    const industry = this.industries.find(({ industryId }) => industryId === parent.value)
    const children = industry?.children.map(optionOf) ?? []
    // The option for all carries the parent's own id, so choosing it below industry 1001 still
    // filters by 1001. An unknown parent gets this option alone.
    return [{ label: '全部', value: parent.value }, ...children]
  }

  getMaxOptionCount(): number {
    const children = this.industries.map((industry) => industry.children.length)
    // The longest list on either level, without the added options for all. It is 0 before anything
    // is loaded.
    return Math.max(this.industries.length, ...children)
  }

  private async restore(): Promise<void> {
    const stored = await configCacheManager.getCache(cacheKey)
    // The length is checked after the wait, since a reload may have finished meanwhile and its
    // newer industries must not be overwritten.
    if (stored && this.industries.length === 0) this.industries = read(parseJson(stored))
  }

  private async reload(): Promise<void> {
    const path = '/rest/vistaStudio/inspired/app/adFullIndustryList'
    // The text to store is made from the raw answer, not from the parsed industries, so that read
    // can parse it again in the same way next time.
    const { data, failure } = await ask(path, { type: 0 }, ({ adIndustries }) => ({
      industries: read(adIndustries),
      text: writeJson(adIndustries),
    }))
    // Throws before the assignment, so a failed reload leaves the present industries in place.
    if (failure) throw errorOf(failure)
    this.industries = data.industries
    // Storing comes last and is not awaited: the new industries are already in use, and a full
    // disk does not make the reload fail.
    unawaited(configCacheManager.putCache(cacheKey, thirtyDays, data.text), 'storing industries')
  }
}
