/** The row of a template's slots, which follows the preview. */

import { useEffect, useRef } from 'react'
import { isPhotoMovie } from '#app/pages/media/pick_model.ts'
import { slotsForUser } from '#app/pages/template/template_video/models/shown_slots.ts'
import styles from '#app/pages/template/template_video/pages/preview/photo_icon_list.module.css'
import type { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import {
  cropSlot,
  replaceAllSlots,
} from '#app/pages/template/template_video/pages/preview/slot_actions.ts'
import { PreviewIconImageWidget } from '#app/pages/template/view/preview_icon_image_widget.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { centreInRow } from '#toolkit/smooth_scroll.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Places in the row are also indices in `replaceableAssets`, because `slotsForUser` returns that
 * list whole or cut after its first entry. So `choose` and `cropSlot` can be given the place as it
 * is.
 */
export function PhotoIconList({ bloc }: { bloc: PreviewBloc }) {
  const model = useNotifier(bloc.project.model)
  const currentSlot = useNotifier(bloc.currentSlot)
  // Holds paths, not places: slots with the same rejected file are all marked, and a slot loses
  // its mark once it holds a file that is not in the list.
  const rejectedFiles = useNotifier(bloc.rejectedFiles)
  const list = useRef<HTMLDivElement>(null)

  // Runs after the first rendering, too, and later only when the slot changes, so other updates of
  // the model do not move the row.
  useEffect(() => {
    // Counts on the icons being the first children of the list, one element each, with the button
    // after them. An element put before them would bring the wrong icon to the centre.
    centreInRow(list.current, list.current?.children[currentSlot], 'smooth')
  }, [currentSlot])

  return (
    <div ref={list} className={styles.list}>
      {slotsForUser(model).map(({ refId, replaceFile }, place) => (
        <PreviewIconImageWidget
          // biome-ignore lint/suspicious/noArrayIndexKey: several slots may share a layer
          key={`${place} ${refId}`}
          path={replaceFile?.path ?? ''}
          place={place}
          isCurrent={place === currentSlot}
          isRejected={rejectedFiles.includes(replaceFile?.path ?? '')}
          onChoose={() => bloc.choose(place)}
          onClip={() => unawaited(cropSlot(bloc, place), 'cropping a slot')}
        />
      ))}
      {isPhotoMovie(model) && (
        <button
          type="button"
          className={styles.replaceAll}
          onClick={() => unawaited(replaceAllSlots(bloc), 'replacing all pictures')}
        >
          <img src={imgNoX('ic_mv_replace')} alt="" />
          {getString('vela_mv_preview_replace_all')}
        </button>
      )}
    </div>
  )
}
