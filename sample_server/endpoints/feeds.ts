/** The home tab and the inspiration feeds. */

import { ownFile } from '#sample_server/addresses.ts'
import {
  type Call,
  type Endpoints,
  idField,
  numberField,
  Refusal,
  textField,
} from '#sample_server/calls.ts'
import {
  caseInfo,
  cases,
  reportInfo,
  reportPage,
  reports,
} from '#sample_server/content/articles.ts'
import { type Advertiser, industryTree } from '#sample_server/content/industries.ts'
import { categories, courseSummary, coursesOf } from '#sample_server/content/lessons.ts'
import { oneClickFilm } from '#sample_server/content/media.ts'
import { type Video, videoInfo, videos } from '#sample_server/content/videos.ts'
import { idOf } from '#sample_server/ids.ts'
import { numberedPage } from '#sample_server/paging.ts'

const by = (figure: (video: Video) => number) => (one: Video, other: Video) =>
  figure(other) - figure(one)

const hotVideos: Readonly<Record<number, readonly Video[]>> = {
  1: videos.toSorted(by(({ plays }) => plays)),
  2: videos.toSorted(by(({ likes }) => likes)),
  3: videos.toSorted(by(({ comments }) => comments)),
}

const inspirationOrders: Readonly<Record<number, (one: Video, other: Video) => number>> = {
  1: by(({ coverClickRate }) => coverClickRate),
  // For the home tab, whose cards are in portrait format.
  2: by(({ formatId, spending }) => formatId * 1e9 + spending),
  3: by(({ completionRate }) => completionRate),
  5: by(({ spending }) => spending),
  6: by(({ exposureActionRate }) => exposureActionRate),
  7: by(({ conversionRate }) => conversionRate),
}

const bestAds = videos.toSorted(inspirationOrders[2]).slice(0, 8)
/** Two editors have chosen the first one. */
const superiorAds = [...bestAds, ...bestAds.slice(0, 1)]

/** Some lists are null behind their last page. */
const orNull = <Item>(page: readonly Item[]) => (page.length > 0 ? page : null)

/** The titles of the one-click films. */
const oneClickFilms = ['新品首发', '探店实拍', '旅行记录', '冬日假期']

export const feedEndpoints: Endpoints = {
  '/rest/vistaStudio/home/app/rotatePics': () => ({
    rotatePics: [
      'plumo://dock/microMovie?defaultIndex=0',
      `plumo://dock/college/courseDetail?lessonId=${idOf(2021)}`,
      reportPage(81013),
      reportPage(81000),
    ].map((skipUrl, index) => ({
      bannerUrl: ownFile(`banners/banner_${index + 1}.jpg`),
      skipUrl,
    })),
  }),

  '/rest/vista/studio/home/v1': () => ({
    conf: [
      { key: 'selectedCase', title: '精选案例', display: true },
      { key: 'selectedCourse', title: '精品课程', display: true },
      { key: 'filmCase', title: '一键大片', display: true },
      { key: 'superiorAd', title: '优质广告', display: true },
      { key: 'creativeSearch', title: '创意研报', display: true },
      { key: 'hotVideo', title: '青禾热门', display: true },
    ],
    selectedCase: cases.slice(0, 6).map(caseInfo),
    selectedCourse: coursesOf(categories.autority).slice(0, 4).map(courseSummary),
    filmCase: oneClickFilms.map((caseName, index) => ({
      caseName,
      ...oneClickFilm(index, index + 1, 1),
    })),
    superiorAd: superiorAds.map(videoInfo),
    creativeSearch: reports.slice(0, 1).map(reportInfo),
    // The player goes on with page 2 of the list below, in pages as long as this section.
    hotVideo: hotVideos[1]?.slice(0, 6).map(videoInfo),
  }),

  '/rest/vistaStudio/hotPhoto/list': (call) => {
    const ranking = hotVideos[numberField(call, 'sortType', 1)] ?? videos
    const isBeginning = numberField(call, 'pageNum', 1) <= 1
    // By the time of the second page the last film has risen to the top, which moves all others.
    const now = isBeginning ? ranking : [...ranking.slice(-1), ...ranking.slice(0, -1)]
    return { hotPhotoInfos: orNull(numberedPage(call, now).map(videoInfo)) }
  },

  '/rest/vistaStudio/inspired/adIndustryList': () => industryTree,

  '/rest/vistaStudio/inspired/list': (call) => {
    const found = searchVideos(call)
    return { inspiredAds: numberedPage(call, found).map(videoInfo), totalSize: found.length }
  },

  '/rest/vistaStudio/adCase/effectAd/list': (call) => ({
    effectAds: orNull(numberedPage(call, cases).map(caseInfo)),
  }),

  '/rest/vistaStudio/adCase/effectAd/detail': (call) => {
    const contentId = idField(call, 'contentId')
    const found = cases.find(({ id }) => id === contentId)
    if (!found) throw new Refusal(404, '案例已下线')
    return { effectAdDetail: caseInfo(found) }
  },

  '/rest/vistaStudio/adCase/generalAd/list': (call) => ({
    generalAds:
      numberField(call, 'caseType') === 4 ? numberedPage(call, reports).map(reportInfo) : [],
  }),
}

/** The text that a search matches. */
const textOf = (caption: string, { brand, firstIndustry, secondIndustry }: Advertiser) =>
  [caption, brand, firstIndustry.name, secondIndustry.name].join(' ')

/** Everywhere, 0 stands for "all". */
function searchVideos(call: Call): readonly Video[] {
  const words = textField(call, 'queryCond').trim().toLowerCase()
  const wanted = (name: string) => numberField(call, name, 0)
  const firstIndustry = wanted('firstIndustryId')
  const secondIndustry = wanted('secondIndustryId')
  const source = wanted('platformSourceId')
  const format = wanted('formatId')
  const found = videos.filter(
    ({ advertiser, caption, sourceId, formatId }) =>
      (!firstIndustry || advertiser.firstIndustry.id === firstIndustry) &&
      (!secondIndustry || advertiser.secondIndustry.id === secondIndustry) &&
      (!source || sourceId === source) &&
      (!format || formatId === format) &&
      textOf(caption, advertiser).toLowerCase().includes(words),
  )
  const order = inspirationOrders[wanted('inspiredSortTypeId')]
  return order ? found.toSorted(order) : found
}
