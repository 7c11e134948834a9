/*
 * Keeps the button for music at the playhead while the timeline scrolls, and opens the music page
 * on a tap. Position and visibility are written straight to the DOM elements by two refs, one fed
 * by the scroller and one by the editor's state, so neither needs a render.
 */
import { useCallback } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { getParams } from '#app/logger/logger_params.ts'
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import { canAddAsset, getAudioTypeList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import styles from '#app/pages/video_editor/timeline/add_music_button.module.css'
import { onPixel } from '#app/pages/video_editor/timeline/timeline_content.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The button to add music. It stays at the playhead, and shows only where there is room for music.
 */
export function AddMusicButton({ scroller }: { readonly scroller: TimelineScroller }) {
  // useCallback keeps the ref the same between renders. With a new function each time, React would
  // detach and attach it again on every render.
  const place = useCallback(
    (element: HTMLDivElement) => {
      const stay = () => {
        // The shift grows with the scrolling: at time 3 and a scale of 50 it is 150 pixels.
        element.style.translate = `${onPixel(scroller.time * scroller.view.scale)}px`
      }
      stay()
      // React calls the returned function when the element goes away or the scroller changes,
      // which ends the listening.
      return scroller.listen(stay)
    },
    [scroller],
  )
  const show = useLiveElement<HTMLButtonElement>((element, { videoState, videoPageState }) => {
    const { projectWrapper: project } = videoState
    const music = project && getAudioTypeList(project.audioAssets, VideoEditorTrackType.Music)
    // Only music counts here, so other audio at the playhead does not hide the button. Without a
    // project it is hidden too.
    element.hidden = !(project && music && canAddAsset(project, videoPageState.currentTime, music))
  })
  return (
    <div ref={place}>
      <button type="button" className={styles.button} ref={show} onClick={openMusic}>
        <img
          src={imgNoX('video_editor_add_icon_normal')}
          alt=""
          width={12}
          height={12}
          draggable={false}
        />
        点击添加音乐
      </button>
    </div>
  )
}

function openMusic(): void {
  // The tap is logged without waiting for the navigation.
  unawaited(appNavigator.pushNamed('plumo://dock/editorMusicPage'), 'choosing music')
  Logger.addClickEventLog(
    LogConstant.kActionClickVideoEditMusicAdd,
    getParams({ otherInfo: { tab_type: '' } }),
  )
}
