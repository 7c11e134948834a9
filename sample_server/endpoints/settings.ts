/** Limits that the server sets for the app. */

import type { Endpoints } from '#sample_server/calls.ts'
import { maxFilmMaterials, maxUploadMegabytes } from '#sample_server/uploads.ts'

export const settingsEndpoints: Endpoints = {
  '/rest/vistaStudio/common/configs': () => ({
    microFilmMaxUpNum: maxFilmMaterials,
    microFilmMaxUpSize: maxUploadMegabytes,
    pollLiveDetailInterval: 10,
  }),
}
