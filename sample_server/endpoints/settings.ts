/** Limits that the server sets for the app. */

import type { Endpoints } from '../calls.ts'
import { maxFilmMaterials, maxUploadMegabytes } from '../uploads.ts'

export const settingsEndpoints: Endpoints = {
  '/rest/vistaStudio/common/configs': () => ({
    microFilmMaxUpNum: maxFilmMaterials,
    microFilmMaxUpSize: maxUploadMegabytes,
    pollLiveDetailInterval: 10,
  }),
}
