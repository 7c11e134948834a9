import { create } from '@bufbuild/protobuf'
import { type ResFileInfo, ResFileInfoSchema } from '#proto/gen/download_pb.js'
import { type JsonMap, text } from '#toolkit/json_reader.ts'

/** A file that filters and effects need and that has to be fetched first. */
export type ResourceFileInfo = Readonly<ReturnType<typeof readResourceFileInfo>>

export const readResourceFileInfo = (map: JsonMap) => ({
  hash: text(map, 'hash'),
  url: text(map, 'url'),
  ext: text(map, 'ext'),
})

/** As the phone's downloader wants it. */
export const convertToPb = ({ hash, url, ext }: ResourceFileInfo): ResFileInfo =>
  create(ResFileInfoSchema, { hash: hash ?? '', url: url ?? '', ext: ext ?? '' })
