import { getFeedTagByArticleIndustryName } from '#app/utils/asset_utils.ts'

/** The tag of an industry; renders nothing if there is none. */
export function IndustryTag({ industry }: { industry: string | null }) {
  const tag = getFeedTagByArticleIndustryName(industry ?? '')
  return tag ? <img src={tag} alt={industry ?? ''} width={28} height={16} /> : null
}
