import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { useStoreConnection } from '#app/redux/store.ts'
import styles from '#app/service/video_player/publishing.module.css'

/** Lies over the video while it is fetched for the app in which it will be published. */
export function Publishing({ url }: { url: string | null }) {
  const isPublishing = useStoreConnection(({ downloadVideoUrl }) => downloadVideoUrl === url)
  if (!isPublishing) return null
  return (
    <div className={styles.publishing}>
      <PMLoadingWidget color="#fff" size={16} />
      发布中
    </div>
  )
}
