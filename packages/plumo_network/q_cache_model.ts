/** The copy of a reply, as both stores keep it. */
export interface QCacheModel {
  readonly data: Uint8Array
  readonly statusCode: number
  readonly headers: Readonly<Record<string, readonly string[]>>
}
