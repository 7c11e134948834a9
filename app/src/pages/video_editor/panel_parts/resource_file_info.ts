import { create } from '@bufbuild/protobuf'
import { type ResFileInfo, ResFileInfoSchema } from '#proto/gen/download_pb.js'
import { type JsonMap, text } from '#toolkit/json_reader.ts'

/** The file of a filter or an effect, which has to be downloaded first. */
export type ResourceFileInfo = Readonly<ReturnType<typeof readResourceFileInfo>>

export const readResourceFileInfo = (map: JsonMap) => ({
  hash: text(map, 'hash'),
  url: text(map, 'url'),
  ext: text(map, 'ext'),
})

/** The message for the phone's downloader. */
export const convertToPb = ({ hash, url, ext }: ResourceFileInfo): ResFileInfo =>
  create(ResFileInfoSchema, { hash: hash ?? '', url: url ?? '', ext: ext ?? '' })
