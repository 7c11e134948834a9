import { flag, id, int, type JsonMap, text } from '#toolkit/json_reader.ts'

/** A piece of music of the library, also as the list of the pieces that the user has used holds it. */
export type Music = Readonly<ReturnType<typeof readMusic>>

export const readMusic = (map: JsonMap) => ({
  id: id(map, 'id'),
  name: text(map, 'name'),
  musicUrl: text(map, 'musicUrl'),
  coverUrl: text(map, 'coverUrl'),
  authorName: text(map, 'authorName'),
  /** In seconds. */
  duration: int(map, 'duration'),
  selected: flag(map, 'selected'),
  /** The file on the phone, once there is one. */
  localUrl: text(map, 'localUrl'),
})
