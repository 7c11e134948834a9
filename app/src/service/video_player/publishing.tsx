/*
 * Lays a loading sign over a video for as long as filmsUnderWay names 'publishing' as the purpose
 * under its player id. The lookup goes by id, so views of the same film follow it together.
 */
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { playerIdOf } from '#app/service/video_player/film_of.ts'
import { filmsUnderWay } from '#app/service/video_player/films_under_way.ts'
import styles from '#app/service/video_player/publishing.module.css'
import { useNotifier } from '#toolkit/notifier.ts'

/** Covers a video while its film is being downloaded to be published. */
export function Publishing({ video }: { video: VideoInfo }) {
  const purpose = useNotifier(filmsUnderWay).get(playerIdOf(video))
  // A film that is being saved has the purpose 'saving' and stays uncovered.
  if (purpose !== 'publishing') return null
  return (
    <div className={styles.publishing}>
      <PMLoadingWidget color="#fff" size={16} />
      发布中
    </div>
  )
}
