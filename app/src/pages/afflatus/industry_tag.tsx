import { getFeedTagByArticleIndustryName } from '#app/utils/asset_utils.ts'

/** Nothing for an industry without a tag of its own. */
export function IndustryTag({ industry }: { industry: string | null }) {
  const tag = getFeedTagByArticleIndustryName(industry ?? '')
  return tag ? <img src={tag} alt={industry ?? ''} width={28} height={16} /> : null
}
