/** Downloads the files of colour filters for the engine. */

import { fetchMedia, isText } from '#app/cache/downloads.ts'
import { staticAddress } from '#app/config/static_address.ts'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { files } from '#platform/files.ts'
import { once } from '#platform/once.ts'

/** The downloads by filter. */
const arrivals = new Map<number | null, () => Promise<FilterResourceBean>>()

/** Resolves with the filter and the folder of its file, when that has been downloaded. */
export function bringFilter(filter: FilterResourceBean): Promise<FilterResourceBean> {
  const arrival = arrivals.get(filter.id) ?? once(() => bring(filter))
  arrivals.set(filter.id, arrival)
  return arrival()
}

/** Resolves with the path of the filter's file, which has been missing, when it is there again. */
export async function bringFilterBack(filter: FilterResourceBean): Promise<string> {
  const path = pathOf(await bringFilter(filter))
  if (await files.exists(path)) return path
  arrivals.delete(filter.id)
  return pathOf(await bringFilter(filter))
}

/** Whether this path leads to the filter's file, in the present installation. */
export async function hasFilterAt(path: string, filter: FilterResourceBean): Promise<boolean> {
  const resourcePath = await findFolder()
  return path === pathOf({ ...filter, resourcePath }) && files.exists(path)
}

const pathOf = ({ resourcePath, sdkInfo }: FilterResourceBean) =>
  `${resourcePath}/${sdkInfo?.resAlias}`

const findFolder = once(async () => {
  const { pathMap } = await videoEditorChannelApi.getfilterResourcePath({})
  if (!pathMap.colorFilterPath) throw new Error('the phone names no folder for filters')
  return pathMap.colorFilterPath
})

async function bring(filter: FilterResourceBean): Promise<FilterResourceBean> {
  const { sdkInfo, resInfo } = filter
  if (!sdkInfo || !resInfo) return filter
  const resourcePath = await findFolder()
  const path = pathOf({ ...filter, resourcePath })
  if (!(await files.exists(path)) || (await isText(path))) {
    const url = staticAddress(resInfo.url ?? '')
    if (!(await fetchMedia(url, path))) {
      throw new Error(`the filter ${filter.name} is being fetched elsewhere`)
    }
  }
  return { ...filter, resourcePath }
}
