import type { MvInfo } from '#app/model/mv_info.ts'
import styles from '#app/pages/template/detail/template_tag_widget.module.css'

/** The first tag of a template, in its own colour. */
export function TagWidget({ template }: { template: MvInfo }) {
  const tag = template.tags?.[0]
  if (!tag) return null
  return (
    <span className={styles.tag} style={{ background: colourOf(tag.color ?? '') }}>
      {tag.tag}
    </span>
  )
}

/** Reads "#RRGGBB" or "#AARRGGBB"; any other text gives transparent. */
function colourOf(text: string): string {
  const digits = text.replaceAll('#', '')
  if (!/^([\da-f]{2})?[\da-f]{6}$/i.test(digits)) return 'transparent'
  return `#${digits.slice(-6)}${digits.length === 8 ? digits.slice(0, 2) : ''}`
}
