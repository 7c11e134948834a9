/** The number of picks, or of those still missing, and the button that confirms them. */

import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PhotoPickType } from '#app/pages/media/photo_pick_options.ts'
import { isFaceReplace, isPhotoMovie } from '#app/pages/media/pick_model.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import styles from '#app/pages/photo/picked/picked_header.module.css'
import { filesize } from '#app/utils/file_size_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'

/**
 * Turns the state of the bloc into a line of text and the label, width and look of the confirm
 * button. It subscribes to nothing itself: the values are read from the bloc during rendering, so
 * they are as fresh as the last render of Picked, which listens to the places.
 */
interface PickedHeaderProps {
  bloc: PhotoPickBloc
  onImport: () => void
}

export function PickedHeader({ bloc, onImport }: PickedHeaderProps) {
  const { isSelectDone, isForTemplate } = bloc
  return (
    <div className={styles.header}>
      {isForTemplate ? (
        <strong>{tipOf(bloc)}</strong>
      ) : (
        <span>
          已选素材总大小 <span className={styles.size}>{sizeOf(bloc)}</span>
        </span>
      )}
      <div className={styles.button} data-dim={!bloc.canImport || undefined}>
        <PMPressButton
          key={String(isSelectDone)}
          className={isSelectDone ? styles.finished : ''}
          backColor="var(--color-blue)"
          borderRadius={18}
          height={32}
          width={isSelectDone ? 57 : isForTemplate ? 60 : 84}
          onPressed={onImport}
        >
          {buttonTextOf(bloc)}
        </PMPressButton>
      </div>
    </div>
  )
}

/**
 * The photo film comes first because it accepts any number from 1 to maxCount, while the later
 * cases ask for a fixed number.
 */
function tipOf({ settings, maxCount, isSelectDone, picked }: PhotoPickBloc): string {
  const photoMv = settings.pickModel?.photoMv
  if (isPhotoMovie(photoMv)) return getString('vela_mv_pick_item', `1-${maxCount}`)
  if (isFaceReplace(photoMv)) return getString('vela_mv_pick_item', 1)
  // Empty slots and items still being added do not count. With five slots, of which three are
  // filled, one is being added and one is empty, the text says 3/5.
  const count = picked.places.value.filter((item) => item && item.state !== 'adding').length
  if (count > 0 && count < maxCount) return `已选择${count}/${maxCount}张照片`
  return isSelectDone ? '已经选择完成' : getString('vela_mv_pick_item', maxCount)
}

/**
 * The excess is 0 except for a one-click film above the limit: a total of 1.5 GiB shows the 0.5
 * GiB that is too much.
 */
function sizeOf({ picked, excess }: PhotoPickBloc): string {
  return excess > 0 ? `超过 ${filesize(excess)}` : filesize(picked.size)
}

function buttonTextOf({ settings, isForTemplate, isSelectDone, picked }: PhotoPickBloc): string {
  const importText = getString('vela_mv_generate')
  if (isForTemplate || isSelectDone) return importText
  if (settings.pickType !== PhotoPickType.MICRO_MOVIE) return getString('vela_text_tail_complete')
  // Items in a state other than normal are left out of the number.
  return `${importText}(${picked.kept.filter(({ state }) => state === 'normal').length})`
}
