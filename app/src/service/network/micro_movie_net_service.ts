/** Calls for one-click films, and for the limits that the server sets. */

import { ask, order, tapped, unrepeatable } from '#app/service/network/server_call.ts'
import { int, type JsonMap, list, text, texts } from '#toolkit/json_reader.ts'

export const getMicroMovieConfig = () =>
  ask('/rest/vistaStudio/common/configs', {}, (data) => ({
    /** The largest number of photos and clips in a film. */
    microFilmMaxUpNum: int(data, 'microFilmMaxUpNum'),
    microFilmMaxUpSize: int(data, 'microFilmMaxUpSize'),
    /** Seconds between two requests for a live lesson that has not begun. */
    pollLiveDetailInterval: int(data, 'pollLiveDetailInterval'),
  }))

/** Upload tokens for at least as many files, in the order of the files. */
export const requestTokenAndPointList = (tokenNum: number) =>
  ask(
    '/rest/vistaStudio/common/app/batchGetIssueToken',
    { tokenNum },
    (data) => list(data, 'datas', readServerInfo),
    { ...tapped, anyResult: true },
  )

const readServerInfo = (map: JsonMap) => ({
  endpoints: texts(map, 'endpoints') ?? [],
  token: text(map, 'token') ?? '',
})

/** Registers uploaded files. Gives the ids by which a film refers to them, in the same order. */
export const generateResource = (tokens: readonly string[]) =>
  ask(
    '/rest/vistaStudio/common/batchPostUploadProcess',
    { tokens },
    (data) => texts(data, 'resourceIds'),
    { anyResult: true },
  )

/** Orders the films. */
export function produce({
  resourceIds,
  types,
  expectNum,
  format,
}: {
  readonly resourceIds: readonly string[]
  /** The type of each file: 1 clip, 2 photo. */
  readonly types: readonly number[]
  /** The number of films. */
  readonly expectNum: number
  /** The format: 1 wide, 2 tall. */
  readonly format: number
}) {
  const materialInfos = resourceIds.map((resourceId, index) => ({
    resourceId,
    type: types[index] ?? null,
  }))
  const wish = { materialInfos, expectNum, format }
  return order('/rest/vistaStudio/microfilm/app/produce', wish, unrepeatable)
}
