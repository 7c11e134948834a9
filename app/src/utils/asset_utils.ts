/** The paths of the app's pictures. */

const withEnding = (name: string) => (/\.(png|webp|gif)/.test(name) ? name : `${name}.png`)

export const imgNoX = (name: string) => `assets/images/${withEnding(name)}`
export const img = (name: string) => `assets/images/3.0x/${withEnding(name)}`

const industryTags = new Map([
  ['游戏', 'assets/images/feed_tag_game@3x.webp'],
  ['金融', 'assets/images/feed_tag_finance@3x.webp'],
  ['电商', 'assets/images/feed_tag_e_commerce@3x.webp'],
  ['网服', 'assets/images/feed_tag_network_services@3x.webp'],
  ['本地', imgNoX('tag_local@3x')],
])

/** The small label of an article's industry; an empty text where there is none. */
export const getFeedTagByArticleIndustryName = (industry: string) =>
  industryTags.get(industry) ?? ''
