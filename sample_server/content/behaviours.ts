/**
 * The behaviour of viewers towards a material, as scores from 0 to 10 beside those of its industry.
 */

import type { Figures } from '#sample_server/content/figures.ts'
import type { Material } from '#sample_server/content/materials.ts'
import { steadyPercent } from '#sample_server/content/steady.ts'

/**
 * `share` derives a behaviour from the figures. Behaviours without it get a random score near that
 * of the industry.
 */
const groups: readonly {
  readonly name: string
  readonly behaviours: readonly (readonly [name: string, share?: (of: Figures) => number])[]
}[] = [
  {
    name: '播放行为',
    behaviours: [
      ['3秒播放', ({ plays, impressions }) => plays / impressions],
      ['5秒播放'],
      ['完整播放', ({ wholePlays, impressions }) => wholePlays / impressions],
    ],
  },
  {
    name: '互动行为',
    behaviours: [['点赞'], ['评论'], ['分享'], ['收藏'], ['关注'], ['看主页']],
  },
  {
    name: '转化行为',
    behaviours: [
      ['点击', ({ clicks, impressions }) => clicks / impressions],
      ['访问', ({ visits, impressions }) => visits / impressions],
      ['转化', ({ conversions, impressions }) => conversions / impressions],
    ],
  },
]

export function behaviours({ id, film }: Material, own: Figures, industry: Figures) {
  const industryId = film.advertiser.secondIndustry.id
  return groups.map((group, place) => ({
    name: group.name,
    infos: group.behaviours.map(([name, share], index) => {
      const usual = steadyPercent(4.2, 6.2, industryId, place, index)
      const better = share
        ? Math.sqrt(share(own) / (share(industry) || 1))
        : steadyPercent(0.55, 1.55, id, place, index)
      const score = Math.min(Math.max(usual * better, 0.6), 9.9)
      return { name, industry: usual, own: Math.round(score * 100) / 100 }
    }),
  }))
}
