/** The preview, as large as there is room. A tap pauses or plays it. */

import type { CSSProperties } from 'react'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import type { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import styles from '#app/pages/template/template_video/pages/preview/preview_player_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { Texture } from '#toolkit/texture.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * A failure takes the place of both the picture and its button, and its page offers a retry
 * through bloc.show().
 */
export function PreviewPlayerWidget({ bloc }: { bloc: PreviewBloc }) {
  // These hooks stand before the early return because React needs the same hooks in the same order
  // on every render.
  const texture = useNotifier(bloc.player.texture)
  const failure = useNotifier(bloc.failure)
  const { width, height } = useNotifier(bloc.project.model)
  if (failure) {
    const retry = () => unawaited(bloc.show(), 'showing a template again')
    return (
      <div className={styles.stage}>
        <PMEmptyPage
          type="DataError"
          colorStyle="Black"
          title={failure.reason}
          noNavBarOffset
          onRefresh={retry}
        />
      </div>
    )
  }
  // The stylesheet gets the shape of the video as --ratio: 1080 by 1920 gives 0.5625. The cast is
  // needed because CSSProperties knows no custom properties.
  return (
    <div className={styles.stage}>
      <div className={styles.frame} style={{ '--ratio': width / height } as CSSProperties}>
        <Texture id={texture} />
        <PlayButton bloc={bloc} />
      </div>
    </div>
  )
}

function PlayButton({ bloc }: { bloc: PreviewBloc }) {
  // A texture id below 0 means that nothing is open yet; 0 is a valid id.
  const isOpen = useNotifier(bloc.player.texture) >= 0
  const isPlaying = useNotifier(bloc.player.isPlaying)
  const hasPicture = useNotifier(bloc.player.hasPicture)
  // A phone may tell of pictures only while it plays.
  if (!isOpen || (isPlaying && !hasPicture)) {
    return (
      <div className={styles.waiting}>
        <PMLoadingWidget color="#fff" />
      </div>
    )
  }
  // The button stays while the video plays and loses just its icon, so that a tap can still pause.
  // The image has an empty alt, as aria-label already names the button.
  return (
    <button
      type="button"
      className={styles.play}
      aria-label={isPlaying ? '暂停' : '播放'}
      onClick={() => unawaited(bloc.playOrPause(), 'playing or pausing a template')}
    >
      {!isPlaying && <img src={imgNoX('ic_mv_edit_play')} alt="" />}
    </button>
  )
}
