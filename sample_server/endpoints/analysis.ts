/** How one material does: over the last week or month, and against its industry. */

import {
  type Call,
  type Endpoints,
  idField,
  numberField,
  Refusal,
  signedIn,
} from '#sample_server/calls.ts'
import { adAccountsOf } from '#sample_server/content/ad_accounts.ts'
import { behaviours } from '#sample_server/content/behaviours.ts'
import { calendarDay, dayDigits } from '#sample_server/content/dates.ts'
import { eachFigure, type Figures } from '#sample_server/content/figures.ts'
import {
  countText,
  type Indicator,
  indicators,
  indicatorText,
} from '#sample_server/content/indicators.ts'
import {
  figuresOf,
  figuresOfDay,
  industryFigures,
  type Material,
  materials,
  sourceOf,
  wasShown,
} from '#sample_server/content/materials.ts'
import { casePicture, coverFile, longClipCover } from '#sample_server/content/media.ts'
import { steadyNumber, steadyPercent } from '#sample_server/content/steady.ts'
import { idOf } from '#sample_server/ids.ts'

/**
 * In the order of the codes 1 to 6, hence the index `produceType - 1`. The names of the sources
 * below are likewise read with `sourceOf(material) - 1`.
 */
const produceTypes = ['模板视频', '一键大片', '视频剪辑', '服务商支付', '本地上传', '其他']
/** Short enough for the corner of a cover. */
const sourceNames = ['DSP', '墨匠', '帧工', '其他']

/**
 * Each handler begins with `wantedMaterial`, which refuses the call before any figures are
 * computed. The tables and helpers further down may be declared later, because handlers run only
 * after the module has loaded.
 */
export const analysisEndpoints: Endpoints = {
  '/rest/creative/statistics/asset/analysis/app/info': (call) => {
    const material = wantedMaterial(call)
    const { film, createTime, produceType } = material
    const { firstIndustry, secondIndustry } = film.advertiser
    // The two codes are translated separately: `produceType` 4 reads 服务商支付 here, while `sourceOf`
    // maps it to 2, which reads 墨匠.
    return {
      photoId: idOf(material.id),
      sourceType: sourceNames[sourceOf(material) - 1],
      videoUrl: film.videoUrl,
      coverUrl: film.coverUrl,
      duration: film.milliseconds,
      formatId: film.formatId,
      produceType: produceTypes[produceType - 1],
      firstIndustryId: firstIndustry.id,
      firstIndustryName: firstIndustry.name,
      secondIndustryId: secondIndustry.id,
      secondIndustryName: secondIndustry.name,
      createTime: minuteText(new Date(createTime)),
      width: film.width,
      height: film.height,
    }
  },

  '/rest/creative/statistics/asset/analysis/app/overview': (call) => {
    const material = wantedMaterial(call)
    const own = figuresOf(material, ...wantedDays(call))
    // Needs the material's own figures first, since the industry's impressions are scaled from
    // them. Both columns thus speak of audiences of similar size.
    const usual = industryFigures(material, own)
    return {
      groups: funnel.map(({ groupName, steps }) => ({
        groupName,
        indicators: steps.map(([indicatorCode, name, figure]) => ({
          indicatorCode,
          name,
          indicatorName: name,
          value: countText(own[figure]),
          number: own[figure],
          industryMeanValue: countText(usual[figure]),
          industryMeanNumber: usual[figure],
        })),
      })),
    }
  },

  '/rest/creative/statistics/asset/analysis/app/effect': (call) => {
    const material = wantedMaterial(call)
    const [firstDay, endDay] = wantedDays(call)
    // Days on which the material was not running are left out rather than drawn as zero. One made
    // 5 days ago has 5 dots in the month, not 30.
    const days = Array.from({ length: endDay - firstDay }, (_, index) => firstDay + index)
      .filter((day) => wasShown(material, day, day + 1))
      .map((day) => ({ x: dayDigits(day), figures: figuresOfDay(material, day) }))
    // Also true for an empty list, so a material that ran on none of these days gets the same
    // empty answer as one that was never seen.
    if (days.every(({ figures }) => figures.impressions === 0)) return { assetsEffectInfo: [] }
    // Each line has a dot for each remaining day. Where an indicator has no value for a day, the
    // dot is put at 0 to keep the lines equally long.
    return {
      assetsEffectInfo: effectLines.map(({ code, label, kind, of }) => ({
        indicatorCode: code,
        indicatorName: label,
        unitType: kind === 'ratio' ? 1 : 2,
        indicatorDots: days.map(({ x, figures }) => ({ x, y: of(figures) ?? 0 })),
      })),
    }
  },

  '/rest/creative/statistics/asset/analysis/app/behavior': (call) => {
    const material = wantedMaterial(call)
    const own = figuresOf(material, ...wantedDays(call))
    // Without impressions there is nothing to compare, so both sides are empty, not just the
    // material's own.
    if (own.impressions === 0) return { industryBehaviorGroups: [], myBehaviorGroups: [] }
    // Scored once for both sides. `groups` then reads one side at a time, which keeps names and
    // order the same in the two lists.
    const scores = behaviours(material, own, industryFigures(material, own))
    const groups = (whose: 'industry' | 'own') =>
      scores.map(({ name, infos }) => ({
        behaviorGroupName: name,
        behaviorInfos: infos.map((info) => ({ behaviorName: info.name, score: info[whose] })),
      }))
    return { industryBehaviorGroups: groups('industry'), myBehaviorGroups: groups('own') }
  },

  '/rest/creative/statistics/asset/analysis/app/use/info': (call) => {
    const material = wantedMaterial(call)
    // The industry's number is seeded with the industry and the kind of unit, so all materials of
    // an industry are compared with the same one.
    return {
      useRatioInfos: units.map(({ name, most }, index) => ({
        type: index + 1,
        name,
        number: unitCount(material, index),
        industryMeanNumber: steadyNumber(
          1,
          most,
          material.film.advertiser.secondIndustry.id,
          index,
        ),
      })),
    }
  },

  '/rest/creative/statistics/asset/analysis/app/use/top': (call) => {
    const material = wantedMaterial(call)
    const type = numberField(call, 'type')
    const own = figuresOf(material, ...wantedDays(call))
    // Codes start at 1 and `units` at 0, hence `type - 1`. The same call gives the number in
    // `use/info`, so this list never has more entries than were counted there. `shares` limits it
    // to five even if `topNum` is higher.
    const count = Math.min(unitCount(material, type - 1), numberField(call, 'topNum', 5))
    const isCover = type === 4
    return {
      optimals: shares.slice(0, own.impressions > 0 ? count : 0).map((share, place) => {
        // Impressions follow the share exactly: 10,000 give the best unit 3,600. Other figures
        // swing around it, so 400 clicks give between 122 and 158. The length of the name is a
        // seed, so clicks and visits, both of six letters, swing together.
        const part = eachFigure((name) => {
          const swing = steadyPercent(0.85, 1.1, material.id, type, place, name.length)
          return Math.round(own[name] * share * (name === 'impressions' ? 1 : swing))
        })
        // Type and place add 5 to 24, and each remainder is 20 further on, so units of one
        // material do not collide with each other or with the next remainder. The covers have a
        // `url` for each place only because `units` allows at most 2 of them.
        return {
          uniqueId: idOf(40_000_000 + (material.id % 1_000_003) * 20 + type * 5 + place),
          url: isCover ? coversOf(material)[place] : null,
          mainIndicators: unitIndicators([indicators.cost, indicators.conversions], part),
          subIndicators: unitIndicators(isCover ? coverIndicators : planIndicators, part),
        }
      }),
    }
  },
}

/**
 * The third item names the field of `Figures` to read, so the same step serves the material and
 * its industry.
 */
const funnel: readonly {
  readonly groupName: string
  readonly steps: readonly (readonly [code: number, name: string, figure: keyof Figures])[]
}[] = [
  {
    groupName: '吸引力',
    steps: [
      [107, '曝光数', 'impressions'],
      [201, '有效播放次数', 'plays'],
      [108, '点击数', 'clicks'],
    ],
  },
  {
    groupName: '转化力',
    steps: [
      [202, '访问数', 'visits'],
      [102, '转化数', 'conversions'],
      [203, '付费数', 'payments'],
    ],
  },
]

const effectLines: readonly Indicator[] = [
  indicators.cost,
  indicators.clicks,
  indicators.clickRate,
  indicators.conversionRate,
  indicators.wholePlayRate,
]

const { impressions, clickRate, conversionRate, conversionCost, wholePlayRate } = indicators
const planIndicators = [impressions, clickRate, conversionRate, conversionCost]
/**
 * Like the columns for plans, with the share of whole plays added. These are used for type 4 only.
 */
const coverIndicators = [impressions, clickRate, wholePlayRate, conversionRate, conversionCost]

const unitIndicators = (columns: readonly Indicator[], figures: Figures) =>
  columns.map((indicator) => ({
    name: indicator.label,
    value: indicatorText(indicator, figures),
  }))

/** What uses a material, in the order of the codes 1 to 4, and how much of it there is at most. */
const units = [
  { name: '广告计划', most: 12 },
  { name: '广告组', most: 20 },
  { name: '创意', most: 32 },
  { name: '封面', most: 2 },
] as const

/** The shares of the best five. */
const shares = [0.36, 0.21, 0.14, 0.09, 0.06] as const

/**
 * No units for a material that has not been shown, whose `most` is 0. Otherwise there is at least
 * one, and the seed makes the number the same at each call.
 */
const unitCount = (material: Material, index: number) =>
  material.most > 0 ? steadyNumber(1, units[index]?.most ?? 1, material.id, index) : 0

/** The film's own cover, and another picture of it. */
function coversOf({ film: { coverUrl } }: Material): string[] {
  // The long clip has no second scene, so its case picture takes that place.
  if (coverUrl === coverFile(longClipCover)) return [coverUrl, casePicture(longClipCover)]
  const isSecond = coverUrl.includes('_b')
  // Switches between the two scenes in either direction: `cover_03.jpg` gets `cover_03_b.jpg` as
  // its partner, and the other way round. The film's own cover stays first and so gets the largest
  // share.
  return [coverUrl, isSecond ? coverUrl.replace('_b', '') : coverUrl.replace('.jpg', '_b.jpg')]
}

function wantedMaterial(call: Call): Material {
  const accounts = adAccountsOf(signedIn(call))
  const id = idField(call, 'photoId')
  // Accounts are compared by identity, so `adAccountsOf` has to return the very objects that the
  // materials hold. A material of somebody else's account is answered like an unknown id.
  const material = materials.find((other) => other.id === id && accounts.includes(other.account))
  if (!material) throw new Refusal(404, '素材不存在')
  return material
}

/** The week or month up to yesterday, as the first day and the one after the last. */
function wantedDays(call: Call): [firstDay: number, endDay: number] {
  const today = calendarDay(Date.now())
  // Today is left out because it is not over. If today is day 20,000, the week is 19,993 to 19,999
  // and the second number is 20,000. Any `timeType` other than 1 means 30 days.
  return [today - (numberField(call, 'timeType') === 1 ? 7 : 30), today]
}

function minuteText(time: Date): string {
  const two = (number: number) => String(number).padStart(2, '0')
  // In the time zone of the server. Months count from 0 in `Date`, so 1 is added before padding:
  // March is 2 there and becomes 03.
  const date = [time.getFullYear(), two(time.getMonth() + 1), two(time.getDate())].join('-')
  return `${date} ${two(time.getHours())}:${two(time.getMinutes())}`
}
