/*
 * Shows a heading and one line that sums up the material, with the icon and the noun chosen
 * together by the template's type.
 */
import type { MvInfo } from '#app/model/mv_info.ts'
import styles from '#app/pages/template/detail/template_title.module.css'

/** A template's name, and the photos and clips that it needs. */
export function TemplateTitle({ template }: { template: MvInfo }) {
  const { name, type, materialCount, features } = template
  // A count of 3 gives "3个视频" for this type and "3个素材" for others; a null count leaves the noun
  // alone.
  const isOnlyVideo = type === 'mv_video'
  const hasText = features.some(({ name }) => name === 'feature_text')
  const sign = isOnlyVideo ? 'video' : 'mix'
  return (
    <div className={styles.title}>
      <h1>{name}</h1>
      <p>
        <img src={`assets/images/mv_photo_type_${sign}@3x.png`} alt="" width={14} height={14} />
        {materialCount !== null && `${materialCount}个`}
        {isOnlyVideo ? '视频' : '素材'}
        {hasText && <span>文字可编辑</span>}
      </p>
    </div>
  )
}
