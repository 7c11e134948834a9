import { type JsonMap, text } from '#toolkit/json_reader.ts'

/** One picture of the carousel on the home tab. */
export type Banner = Readonly<ReturnType<typeof readBanner>>

export const readBanner = (map: JsonMap) => ({
  image: text(map, 'bannerUrl'),
  /** The address that a tap opens: a page of the app or of the web. */
  detailUrl: text(map, 'skipUrl'),
})
