/** How the app asks its server, and how the data of a reply are read. */

import { type JsonMap, list, object, text } from '#app/model/json_reader.ts'
import {
  HttpManager,
  type NetworkFields,
  type NetworkRequest,
  type NetworkResponse,
} from '#packages/plumo_network/index.ts'

type PostOptions = Omit<NetworkRequest, 'path' | 'fields'> &
  Pick<NetworkFields, 'cookies'> & {
    /** Gets the reply of the last time first, where one is stored. */
    readonly onCopy?: (copy: NetworkResponse) => void
  }

export const cached = { cacheOptions: { memoryEnable: true, storageEnable: true } }

export function post(
  path: string,
  body: JsonMap = {},
  { cookies = {}, onCopy, ...options }: PostOptions = {},
): Promise<NetworkResponse> {
  return HttpManager.instance.request(
    { path, fields: { body, cookies }, ...options },
    onCopy ? { cacheResponseCallBack: onCopy } : {},
  )
}

/** Fails where no reply has come. */
export async function answered(request: Promise<NetworkResponse>): Promise<NetworkResponse> {
  const response = await request
  if (response.isError) throw response.error
  return response
}

/** Null where there are no data. */
export function readData<T>({ map }: NetworkResponse, read: (data: JsonMap) => T): T | null {
  return map && object(map, 'data', read)
}

/** The same for data that count only if the server has done what it was asked. */
export function readSuccess<T>(response: NetworkResponse, read: (data: JsonMap) => T): T | null {
  return response.success ? readData(response, read) : null
}

export const rawData = (response: NetworkResponse) => readData(response, (data) => data)

export const withModel = <T>(response: NetworkResponse, read: (data: JsonMap) => T) =>
  response.withData(readData(response, read))

export interface CursorPage<T> {
  readonly response: NetworkResponse<readonly T[] | null>
  /** Where the next page starts: "no_more" after the last one, an empty text after a failure. */
  readonly pCursor: string
}

export function cursorPage<T>(response: NetworkResponse, read: (map: JsonMap) => T): CursorPage<T> {
  const items = readSuccess(response, (data) => list(data, 'dataList', read) ?? [])
  const pCursor = readSuccess(response, (data) => text(data, 'pcursor') ?? 'no_more') ?? ''
  return { response: response.withData(items), pCursor }
}
