/** Says how much is picked, or is still to be, and holds the button that takes it over. */

import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PhotoPickType } from '#app/pages/media/photo_pick_options.ts'
import { isFaceReplace, isPhotoMovie } from '#app/pages/media/pick_model.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import styles from '#app/pages/photo/picked/picked_header.module.css'
import { filesize } from '#app/utils/file_size_utils.ts'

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

function tipOf({ settings, maxCount, isSelectDone, picked }: PhotoPickBloc): string {
  const photoMv = settings.pickModel?.photoMv
  if (isPhotoMovie(photoMv)) return `请选择1-${maxCount}个素材`
  if (isFaceReplace(photoMv)) return '请选择1个素材'
  const count = picked.places.value.filter((item) => item && item.state !== 'adding').length
  if (count > 0 && count < maxCount) return `已选择${count}/${maxCount}张照片`
  return isSelectDone ? '已经选择完成' : `请选择${maxCount}个素材`
}

function sizeOf({ picked, excess }: PhotoPickBloc): string {
  return excess > 0 ? `超过 ${filesize(excess)}` : filesize(picked.size)
}

function buttonTextOf({ settings, isForTemplate, isSelectDone, picked }: PhotoPickBloc): string {
  if (isForTemplate || isSelectDone) return '导入'
  if (settings.pickType !== PhotoPickType.MICRO_MOVIE) return '完成'
  return `导入(${picked.kept.filter(({ state }) => state === 'normal').length})`
}
