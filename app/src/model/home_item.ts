/**
 * The sections of the home tab. The server says which are shown, in what order and under what
 * title.
 */

import { readArticle } from '#app/model/article.ts'
import { readCourseSummary } from '#app/model/course_summary.ts'
import { readOneClickMovie } from '#app/model/feed_movie.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import * as QLog from '#app/utils/q_log.ts'
import { flag, type JsonMap, list, text } from '#toolkit/json_reader.ts'

/** A section. Its `mode` tells the type of its items. */
export type HomeItem = Readonly<ReturnType<(typeof sections)[keyof typeof sections]>>

const section =
  <Mode extends string, Item>(mode: Mode, read: (map: JsonMap) => Item) =>
  (title: string | null, data: JsonMap, key: string) => ({
    title,
    mode,
    items: readItems(data, key, read),
  })

/** The sections by their keys in the reply. */
const sections = {
  selectedCase: section('goodCase', readArticle),
  selectedCourse: section('goodCourses', readCourseSummary),
  filmCase: section('bigMovie', readOneClickMovie),
  superiorAd: section('goodAd', (map) => readVideoInfo(map, 'hot')),
  creativeSearch: section('creation', readArticle),
  hotVideo: section('hotVideo', (map) => readVideoInfo(map)),
}

export function readHomeItems(data: JsonMap): HomeItem[] {
  const shown = list(data, 'conf', readFeedConfig)?.filter(({ display }) => display) ?? []
  return shown.flatMap(({ key, title }) => {
    if (!key || !Object.hasOwn(sections, key)) return []
    return sections[key as keyof typeof sections](title, data, key)
  })
}

const readFeedConfig = (map: JsonMap) => ({
  key: text(map, 'key'),
  title: text(map, 'title'),
  display: flag(map, 'display'),
})

/** A section that cannot be read is empty; the others are shown all the same. */
function readItems<Item>(data: JsonMap, key: string, read: (map: JsonMap) => Item): Item[] {
  try {
    return list(data, key, read) ?? []
  } catch (error) {
    QLog.e(`the section "${key}" cannot be read: ${error}`)
    return []
  }
}
