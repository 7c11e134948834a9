import { int, type JsonMap, text } from '#toolkit/json_reader.ts'

/** The result of adding an uploaded film. */
export const readUploadVideoInfo = (map: JsonMap) => ({
  /** 1 or 2, depending on the server, when it is now one of the user's films. */
  produceStatus: int(map, 'produceStatus'),
  /** 1 made from a template, 3 edited. */
  sourceType: int(map, 'sourceType'),
  videoId: text(map, 'videoId'),
})
