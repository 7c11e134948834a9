/** Cases of ads that worked, and reports on what works in an industry. */

import { type OwnAddress, ownPage } from '#sample_server/addresses.ts'
import { daysAgo } from '#sample_server/content/dates.ts'
import { type Advertiser, advertisers, firstIndustries } from '#sample_server/content/industries.ts'
import {
  casePicture,
  reportPicture,
  type VideoFile,
  videoFile,
} from '#sample_server/content/media.ts'
import { steadyCount, steadyNumber, steadyPercent } from '#sample_server/content/steady.ts'
import { videoAddresses } from '#sample_server/content/videos.ts'
import { idOf } from '#sample_server/ids.ts'

interface Indicator {
  readonly label: string
  /**
   * Ready to show, with sign, currency mark or percent sign already in the text, so the number
   * can't be read back without parsing it.
   */
  readonly value: string
  /**
   * Goes together with `desc`: the indicators made here have both or neither. The two rates
   * explain themselves this way; the cost and the sales do not.
   */
  readonly descTitle?: string
  readonly desc?: string
}

/**
 * The reduction in cost has no field of its own. It is written into `caption`, `text` and one of
 * the `indicators`, which therefore have to be built from the same number.
 */
interface Case extends VideoFile {
  readonly id: number
  readonly title: string
  readonly caption: string
  readonly picture: OwnAddress
  readonly text: string
  readonly industryName: string
  /**
   * Milliseconds since 1970, at the start of a UTC day, because `daysAgo` counts whole days back
   * from such a start.
   */
  readonly time: number
  readonly likes: number
  /**
   * A bare number between 0.05 and 1.8 that `caseInfo` passes on as `timeGrowthRatio`, unlike the
   * indicators, which are texts with a percent sign.
   */
  readonly growth: number
  readonly indicators: readonly Indicator[]
}

export interface Report {
  readonly id: number
  readonly title: string
  readonly time: number
  readonly bannerUrl: OwnAddress
  /**
   * The first one doubles as the caption in `reportInfo`, so it should make sense by itself, and
   * the list must not be empty.
   */
  readonly paragraphs: readonly string[]
}

type Method = { readonly title: string; readonly text: string }

/**
 * The advertisers take these in turn, so the length of the list decides who gets which. Adding or
 * removing one changes the titles and stories of many cases.
 */
const methods: readonly Method[] = [
  {
    title: '痛点放在前三秒',
    text: '原来的素材先讲品牌，再讲产品，近一半的人在第三秒就划走了。新素材一开口就说出观众自己的麻烦，产品在第五秒才出现，完整看完的人明显变多。',
  },
  {
    title: '请老顾客来讲',
    text: '团队没有请演员，而是请六位老顾客对着手机各讲一分钟，再剪成十二条短片。有停顿、有口音，评论区却问得最多，私信量也跟着上来了。',
  },
  {
    title: '一天剪出十二条',
    text: '同一天、同一个场景，只换开头的一句话和第一个镜头。十二条素材同时投放三天，留下表现最好的两条继续加预算，其余全部停掉。',
  },
  {
    title: '用对比代替口播',
    text: '左边是用之前，右边是用之后，中间一条线从头划到尾。整条视频没有一句台词，只有字幕和环境声，静音观看的人也能看懂。',
  },
]

/**
 * Three paragraphs separated by blank lines: the advertiser's situation, the method, the result.
 * `saving` is a whole percentage handed in by the caller, so that the story names the same
 * reduction as the caption.
 */
const storyOf = ({ brand, secondIndustry }: Advertiser, method: Method, saving: number) =>
  [
    `${brand}是一家${secondIndustry.name}行业的广告主，以往主要依靠图文投放，获客成本逐月走高。今年年初，他们决定把预算转到竖版短视频。`,
    method.text,
    `投放四周以后，转化成本下降了${saving}%。负责人的建议是：每周固定更新素材，不要等到数据下滑才开始拍。`,
  ].join('\n\n')

/**
 * The last arguments 7, 8 and 9 continue the numbering of the other figures of a case, so no two
 * figures are drawn with the same arguments. The fixed locale groups digits the same way on any
 * machine: 250000 becomes "250,000".
 */
const salesOf = (id: number): readonly Indicator[] => [
  { label: '销售额', value: `¥${steadyCount(100_000, 900_000, id, 7).toLocaleString('en')}` },
  { label: '销售额增长', value: `+${steadyPercent(100, 400, id, 8)}%` },
  { label: '新增粉丝数', value: steadyCount(10_000, 99_000, id, 9).toLocaleString('en') },
]

/** The newest first. */
export const cases: readonly Case[] = advertisers.map((advertiser, number) => {
  // The id follows from the place in `advertisers` and also goes into the figures below. Putting a
  // new advertiser in the middle renumbers the cases after it.
  const id = 71_000 + number
  // The remainder keeps the index within the list: with four methods, case 5 gets `methods[1]`.
  // The cast relies on that and on the list not being empty.
  const method = methods[number % methods.length] as Method
  // Drawn once and used for the caption, the story and the indicator, so that the three agree.
  const saving = steadyNumber(12, 46, id, 1)
  // The fields of the video file come first, so those named below win if a name occurs twice.
  // Times step back by three days, which keeps the newest first: case 0 is 1 day old, case 1 is 4,
  // case 2 is 7.
  return {
    ...videoFile(id, advertiser.cover),
    id,
    title: `${advertiser.brand}：${method.title}`,
    caption: `转化成本下降${saving}%`,
    picture: casePicture(advertiser.cover),
    text: storyOf(advertiser, method, saving),
    industryName: advertiser.firstIndustry.name,
    time: daysAgo(1 + number * 3),
    likes: steadyCount(300, 90_000, id, 2),
    growth: steadyPercent(0.05, 1.8, id, 3),
    indicators: [
      {
        label: '封面点击率',
        value: `${steadyPercent(4, 18, id, 4)}%`,
        descTitle: '封面点击率',
        desc: '封面点击数 ÷ 封面曝光数。数值越高，说明封面和标题越吸引人。',
      },
      {
        label: '行为转化率',
        value: `${steadyPercent(1, 7, id, 5)}%`,
        descTitle: '行为转化率',
        desc: '产生转化的次数 ÷ 行为数。行为包括点击、点赞、评论和关注。',
      },
      { label: '转化成本', value: `-${saving}%` },
      // Other cases have fewer.
      ...(number % 2 === 0 ? salesOf(id) : []),
    ],
  }
})

/**
 * One id serves both the article and its video, and one picture both banner and cover. `likeRatio`
 * is worked out here instead of being stored, with the number 6, which no other figure of a case
 * uses.
 */
export const caseInfo = (article: Case) => ({
  contentId: idOf(article.id),
  theme: article.title,
  caption: article.caption,
  text: article.text,
  source: '青禾广告案例库',
  bannerUrl: article.picture,
  coverUrl: article.picture,
  adminTime: article.time,
  majorIndustryName: article.industryName,
  caseType: 1,
  likeCount: article.likes,
  likeRatio: steadyPercent(0.01, 0.09, article.id, 6),
  timeGrowthRatio: article.growth,
  indicators: article.indicators,
  photoId: idOf(article.id),
  ...videoAddresses(article),
  width: article.width,
  height: article.height,
  videoDuration: article.milliseconds,
})

/**
 * The texts name no industry because `reports` repeats them for each one. The place in this list
 * decides the ids, the dates and the picture number, so a new topic is best added at the end.
 */
const reportTopics = [
  {
    title: '短视频创意趋势',
    paragraphs: [
      '过去一个季度，我们看了三千多条正在投放的素材。时长在15到20秒之间的视频占了六成，比上一季度多出一成；超过一分钟的视频虽然少，完播率却更稳定。',
      '开头出现人脸的素材，三秒留存平均高出两成。出镜的人不一定要专业，店主、师傅、顾客的表现往往好过主持人。',
      '字幕不再只是台词的重复。表现好的素材会把关键数字单独放大，让不开声音的人也能在两秒内看懂卖点。',
    ],
  },
  {
    title: '爆款素材拆解',
    paragraphs: [
      '我们选出十条消耗最高的素材，逐秒记录了画面、台词和评论。它们的共同点不是制作精良，而是在第一句话里就说清楚“和你有什么关系”。',
      '十条素材里有七条使用了前后对比，有六条在中段安排了一次小小的意外。意外之后的三秒，是放产品名最好的位置。',
      '结尾只留一个动作：点进来看、领一张券，或者预约一次体验。同时给出两个选择，点击率反而会下降。',
    ],
  },
  {
    title: '人群与投放节奏',
    paragraphs: [
      '工作日的晚上八点到十点仍然是竞争最激烈的时段，中午十二点的转化成本却低了近两成，适合测试新素材。',
      '一条素材的平均寿命是九天。第六天前后点击率开始回落，这时应该换上新的开头，而不是继续加价。',
      '建议把预算分成三份：一半给已经跑稳的素材，三成给它们的新版本，剩下两成留给全新的想法。',
    ],
  },
]

export const reports: readonly Report[] = reportTopics.flatMap(({ title, paragraphs }, topic) =>
  firstIndustries.map((industry, index) => {
    // Counts on from topic to topic without gaps. If there were 12 industries, topic 1 and index 2
    // would give 14, hence id 81014 and a date 72 days back.
    const number = topic * firstIndustries.length + index
    return {
      id: 81_000 + number,
      title: `${industry.name}行业${title}`,
      time: daysAgo(2 + number * 5),
      bannerUrl: reportPicture(topic + 1, industry.id),
      paragraphs,
    }
  }),
)

export const reportPage = (id: number) => ownPage(`/articles/${idOf(id)}`)

/**
 * Sends the first paragraph alone; the app gets `detailUrl` for the rest. A report has no video,
 * so the video fields of `caseInfo` are absent, and `caseType` is 4 instead of 1.
 */
export const reportInfo = ({ id, title, time, bannerUrl, paragraphs }: Report) => ({
  contentId: idOf(id),
  theme: title,
  caption: paragraphs[0],
  source: '青禾内容研究',
  bannerUrl,
  coverUrl: bannerUrl,
  detailUrl: reportPage(id),
  adminTime: time,
  caseType: 4,
})
