import { pickedPicture } from '#app/components/photo_pick/grid_picture.ts'
import { NativeImage } from '#app/components/photo_pick/native_image.tsx'
import type { MicroMovieUpload } from '#app/pages/creation/bloc/micro_movie_upload.ts'
import styles from '#app/pages/creation/widget/upload_progress.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { useNotifier } from '#toolkit/notifier.ts'

const texts = {
  uploading: '个素材上传中...',
  prepared: '个素材上传完成',
  failed: '个素材上传失败',
  cancelled: '',
}

/** How far the upload is, over the first of the photos and clips. */
export function UploadProgress(props: { media: readonly Media[]; upload: MicroMovieUpload }) {
  const { media, upload } = props
  const state = useNotifier(upload.state)
  const [first] = media
  return (
    <div className={styles.row}>
      <div className={styles.picture} data-ready={state.kind === 'prepared' || undefined}>
        {first && <NativeImage image={pickedPicture(first)} />}
        {state.kind === 'uploading' && <span>{state.percent}%</span>}
      </div>
      <p>
        <b>{media.length}</b>
        {texts[state.kind]}
      </p>
      {state.kind === 'prepared' && (
        <img src={imgNoX('ic_accomplish')} alt="" width={17} height={13} />
      )}
    </div>
  )
}
