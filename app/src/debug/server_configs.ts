/** The servers that testers can choose between; production comes first. */

import { settings } from '#app/config/settings.ts'
import type { ServerEnvConfig } from '#packages/q_debug_tools/index.ts'

const { apiBaseUrl, passportBaseUrl, frameworkUrls, testServers } = settings

/**
 * Also the base of the pre-release entry below, which replaces DOCK_URL alone and so keeps
 * production's passport and framework addresses.
 */
const production = {
  PASSPORT_URL: passportBaseUrl,
  DOCK_URL: apiBaseUrl,
  HALCYON_URLS: frameworkUrls,
}

/**
 * The base of Staging and of the test entries. In each of them a value written after the spread
 * wins over the one from here.
 */
const test = {
  PASSPORT_URL: testServers.passportUrl,
  DOCK_URL: testServers.apiUrl,
  HALCYON_URLS: testServers.frameworkUrl,
}

/**
 * The order counts, because an entry's position becomes its id. The first three cannot be edited;
 * the last starts without any values.
 */
const environments: readonly Omit<ServerEnvConfig, 'id'>[] = [
  { name: '线上环境', canEdit: false, values: production },
  {
    name: '预发环境',
    canEdit: false,
    values: { ...production, DOCK_URL: testServers.preReleaseApiUrl },
  },
  {
    name: 'Staging',
    canEdit: false,
    values: {
      ...test,
      PASSPORT_URL: testServers.stagingPassportUrl,
      DOCK_URL: testServers.stagingApiUrl,
    },
  },
  { name: '测试环境稳定', canEdit: true, values: test },
  { name: '测试环境web', canEdit: true, values: { ...test, DOCK_URL: testServers.webApiUrl } },
  { name: '测试环境web2', canEdit: true, values: { ...test, DOCK_URL: testServers.web2ApiUrl } },
  { name: '测试mail登录', canEdit: true, values: test },
  { name: '测试mail登录滑块', canEdit: true, values: { ...test, did: testServers.deviceId } },
  { name: '自定义', canEdit: true, values: {} },
]

/**
 * Ids run from 0 for production to 8 for the custom entry. Inserting or moving an entry renumbers
 * those behind it, so an id remembered from before would then mean another server; a new entry is
 * best added at the end.
 */
export const serverConfigs: readonly ServerEnvConfig[] = environments.map((environment, id) => ({
  id,
  ...environment,
}))
