/** What the server does for one-click films, and the limits that it sets for the app. */

import { ask, once, order, tapped } from '#app/service/network/server_call.ts'
import { int, type JsonMap, list, text, texts } from '#toolkit/json_reader.ts'

export const getMicroMovieConfig = () =>
  ask('/rest/vistaStudio/common/configs', {}, (data) => ({
    /** How many photos and clips one film may take. */
    microFilmMaxUpNum: int(data, 'microFilmMaxUpNum'),
    microFilmMaxUpSize: int(data, 'microFilmMaxUpSize'),
    /** Seconds between two looks at a live lesson that has not begun. */
    pollLiveDetailInterval: int(data, 'pollLiveDetailInterval'),
  }))

/** Places for as many files; they are taken in this order. */
export const requestTokenAndPointList = (tokenNum: number) =>
  ask(
    '/rest/vistaStudio/common/app/batchGetIssueToken',
    { tokenNum },
    (data) => list(data, 'datas', readServerInfo) ?? [],
    tapped,
  )

const readServerInfo = (map: JsonMap) => ({
  endpoints: texts(map, 'endpoints') ?? [],
  token: text(map, 'token') ?? '',
})

/** Gives the ids by which uploaded files go into a film, in the order of their tokens. */
export const generateResource = (tokens: readonly string[]) =>
  ask('/rest/vistaStudio/common/batchPostUploadProcess', { tokens }, (data) =>
    texts(data, 'resourceIds'),
  )

/** Orders the films. */
export function produce({
  resourceIds,
  types,
  expectNum,
  format,
}: {
  readonly resourceIds: readonly string[]
  /** For each of the files: 1 clip, 2 photo. */
  readonly types: readonly number[]
  /** How many films. */
  readonly expectNum: number
  /** 1 wide, 2 tall. */
  readonly format: number
}) {
  const materialInfos = resourceIds.map((resourceId, index) => ({
    resourceId,
    type: types[index] ?? null,
  }))
  const wish = { materialInfos, expectNum, format }
  return order('/rest/vistaStudio/microfilm/app/produce', wish, once)
}
