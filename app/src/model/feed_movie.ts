import { type JsonMap, text } from '#toolkit/json_reader.ts'

/** A film that shows what the app makes of a few photos and clips. */
export type OneClickMovie = Readonly<ReturnType<typeof readOneClickMovie>>

export const readOneClickMovie = (map: JsonMap) => ({
  caseName: text(map, 'caseName'),
  coverUrl: text(map, 'coverUrl'),
  videoUrl: text(map, 'videoUrl'),
})
