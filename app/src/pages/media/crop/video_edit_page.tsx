/** The crop page for a clip. Closes with the new crop, or with nothing if the user cancels. */

import { type ReactNode, useEffect, useState } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { CropBar } from '#app/pages/media/crop/crop_bar.tsx'
import { type CropInfoData, withoutOwnFile } from '#app/pages/media/crop/crop_info.ts'
import type { CropPageProps } from '#app/pages/media/crop/crop_page_props.ts'
import { CropPlayer, type CropPlayerEvent } from '#app/pages/media/crop/crop_player.ts'
import { TimeLineWidget } from '#app/pages/media/crop/crop_time_line.tsx'
import { ReplaceButton } from '#app/pages/media/crop/replace_button.tsx'
import { VideoCrop } from '#app/pages/media/crop/video_crop.ts'
import { VideoCropView } from '#app/pages/media/crop/video_crop_view.tsx'
import styles from '#app/pages/media/crop/video_edit_page.module.css'
import { transCodeWithDialogs } from '#app/pages/media/transcode/trans_code_widget.ts'
import { kUnplayable } from '#app/utils/failure_text.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import * as PlumoVideoThumbnailPlugin from '#packages/plumo_video_thumbnail_plugin/index.ts'
import { TransCodeType } from '#proto/gen/transcode_pb.js'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface VideoEditPageProps extends CropPageProps {
  report: ((event: string) => void) | undefined
}

export function VideoEditPage({ cropInfo, pickAgain, ...settings }: VideoEditPageProps) {
  const { close } = useRoute()
  // `turn` is the key of the editor below. Counting it up mounts a fresh editor with its own crop
  // and player, even if the user picks the same file again.
  const [shown, setShown] = useState({ cropInfo, turn: 0 })

  /** Lets the user pick a replacement. A clip is shown here, a photo on a page of its own. */
  async function replace() {
    // Without `pickAgain`, or if nothing was picked, the clip on show stays as it is.
    const picked = await pickAgain?.()
    if (!picked) return
    // Comparing with the first clip is enough, since `shown` only ever takes picks of that same
    // type.
    if (picked.type === cropInfo.type) {
      setShown(({ turn }) => ({ cropInfo: picked, turn: turn + 1 }))
      return
    }
    // A pick of the other type cannot be edited here, so it becomes the result of this page.
    close(withoutOwnFile(picked, true))
  }

  return (
    <ClipEditor key={shown.turn} cropInfo={shown.cropInfo} {...settings}>
      {pickAgain && <ReplaceButton onPressed={replace} />}
    </ClipEditor>
  )
}

interface ClipEditorProps extends Omit<VideoEditPageProps, 'pickAgain'> {
  /** Buttons for a clip that cannot be played; without them the page closes. */
  children: ReactNode
}

function ClipEditor({ cropInfo, needTransCode, report, children }: ClipEditorProps) {
  const { close, isInFront } = useRoute()
  // Crop and player are made once for each mount and ignore later values of `cropInfo`. Another
  // clip therefore needs another key.
  const [crop] = useState(() => new VideoCrop(cropInfo))
  // The player is given the `hear` of the first render, which sees the `report` and `children` of
  // that render.
  const [player] = useState(() => new CropPlayer(cropInfo, hear))
  const [isBroken, setBroken] = useState(false)
  const { clip, controller } = useNotifier(player.shown)

  // Passes every event on to `report`, but acts only on a clip that failed to open.
  function hear(event: CropPlayerEvent) {
    report?.(event)
    if (event !== 'video_crop_init_error') return
    // With a replace button the page stays open and shows the message in place of the clip, so
    // that the user can pick another one.
    if (children) return setBroken(true)
    // The toast and the closing are only for a page that is in front.
    if (!isInFront()) return
    showQToast(kUnplayable, { position: 'center' })
    close()
  }

  // When a replacement changes the key, React runs this cleanup of the old editor before the
  // effect of the new one. The plug-in is thus told to end before it is told to start again, not
  // the other way round.
  useEffect(() => {
    unawaited(PlumoVideoThumbnailPlugin.init(), 'preparing the pictures of a clip')
    unawaited(player.open(), 'opening a clip')
    return () => {
      player.dispose()
      unawaited(PlumoVideoThumbnailPlugin.dispose(), 'ending the pictures of a clip')
    }
  }, [player])
  usePageLifecycle({ onPause: () => player.pause(), onResume: () => player.play() })

  // Closes the page in one of two shapes: the bare crop if no transcoding is needed, otherwise a
  // `CropInfoData` with the original crop and the made file.
  async function finish() {
    const cropped = crop.result
    // Does nothing while there is no crop yet or the player is not open.
    if (!cropped || !player.isOpen) return
    const cropInfoOrigin = { ...cropped, timeStamp: player.start }
    if (!needTransCode) return close(cropInfoOrigin)
    // The player lets go of the clip before the transcoding. From here on, each path that does not
    // close the page must open it again.
    await player.release()
    // The user may have left the page while the player was being released. Then no dialogs are
    // opened.
    if (!isInFront()) return player.open()
    const result = await transCodeWithDialogs([cropInfoOrigin], {
      type: TransCodeType.MV,
      closeOnError: true,
    })
    // After a cancel the user is back on the page with the same crop, and can go on editing.
    if (result.state === 'cancel') return player.open()
    // If no file could be made, the slot shows the original clip.
    const made = result.state === 'success' ? result.transCodeInfoList[0] : undefined
    // `made` is also undefined if a success comes with an empty list; the original crop then fills
    // both fields.
    const data: CropInfoData = {
      cropInfoOrigin,
      cropInfoTransCode: made ?? cropInfoOrigin,
      replaced: false,
    }
    close(data)
  }

  return (
    <div className={styles.page} data-color-style="Black">
      {isBroken ? (
        <p className={styles.broken}>{kUnplayable}</p>
      ) : (
        <VideoCropView crop={crop} player={player} />
      )}
      <p className={styles.length}>{cropInfo.reqDuration.toFixed(1)}s</p>
      <div className={styles.timeLine}>
        {clip && cropInfo.reqDuration > 0 && (
          <TimeLineWidget
            player={player}
            path={cropInfo.path}
            clip={clip}
            slotLength={cropInfo.reqDuration}
          />
        )}
      </div>
      <CropBar onDone={finish} isReady={controller !== undefined}>
        {children}
      </CropBar>
    </div>
  )
}
