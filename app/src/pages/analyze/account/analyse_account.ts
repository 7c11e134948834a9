/** An advertising account, as the server sends it and the phone stores it. */

import { id, type JsonMap, text } from '#toolkit/json_reader.ts'

export type AnalyseAccount = Readonly<ReturnType<typeof readAnalyseAccount>>

export const readAnalyseAccount = (map: JsonMap) => ({
  accountId: id(map, 'accountId'),
  accountName: text(map, 'accountName'),
  /** The character that replaces a picture of the account. */
  initial: text(map, 'initial'),
  /** "A" to "Z", "@" or "#". */
  pinyinInitial: text(map, 'pinyinInitial'),
})
