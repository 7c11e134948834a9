/*
 * Shows an upload as one button whose picture, words and tick follow the state notifier, while the
 * media supply the count and the preview. It starts no upload itself: a retry goes to the parent
 * through onRetry, and the button is enabled only after a failure.
 */
import type { MicroMovieUpload } from '#app/pages/creation/bloc/micro_movie_upload.ts'
import styles from '#app/pages/creation/widget/upload_progress.module.css'
import { pickedPicture } from '#app/pages/media/pictures/grid_picture.ts'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * Looked up by the state's kind and placed right after the count: three files that failed read
 * 3个素材上传失败，点击重试.
 */
const texts = {
  uploading: '个素材上传中...',
  prepared: '个素材上传完成',
  failed: '个素材上传失败，点击重试',
  cancelled: '',
}

interface UploadProgressProps {
  media: readonly Media[]
  upload: MicroMovieUpload
  onRetry: () => void
}

/** The progress of the upload over its first photo or clip. A tap repeats a failed upload. */
export function UploadProgress({ media, upload, onRetry }: UploadProgressProps) {
  const state = useNotifier(upload.state)
  // Undefined for an empty list, in which case the picture stays out and the count reads 0.
  const [first] = media
  return (
    <button
      type="button"
      className={styles.row}
      disabled={state.kind !== 'failed'}
      onClick={onRetry}
    >
      <span className={styles.picture} data-ready={state.kind === 'prepared' || undefined}>
        {first && <NativeImage image={pickedPicture(first)} />}
        {state.kind === 'uploading' && <span>{state.percent}%</span>}
      </span>
      <span className={styles.words}>
        <b>{media.length}</b>
        {texts[state.kind]}
      </span>
      {state.kind === 'prepared' && (
        <img src={imgNoX('ic_accomplish')} alt="" width={17} height={13} />
      )}
    </button>
  )
}
