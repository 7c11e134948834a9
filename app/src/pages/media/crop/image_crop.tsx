/** The photo behind the fixed frame of its crop. Fingers move and zoom it. */

import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react'
import styles from '#app/pages/media/crop/image_crop.module.css'
import type { PhotoCrop } from '#app/pages/media/crop/photo_crop.ts'
import { files } from '#platform/files.ts'
import type { Size } from '#proto/size.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { useElementSize } from '#toolkit/use_element_size.ts'

interface ImageCropProps {
  crop: PhotoCrop
  path: string
  /** A view on the lower end of the frame, or below the message that the photo is missing. */
  children?: ReactNode
}

/**
 * The frame needs the size of the view and of the loaded photo, so the photo stays hidden until
 * both are known. From then on the crop writes to the image element itself, and a moving finger
 * causes no render. A photo that loads without a size counts as broken.
 */
export function ImageCrop({ crop, path, children }: ImageCropProps) {
  const [measure, view] = useElementSize()
  const [photo, setPhoto] = useState<Size>()
  const [isBroken, setBroken] = useState(false)
  // Kept while the path stays the same, so that a render cannot give the image another address and
  // load it again.
  const src = useMemo(() => files.latestUrl(path), [path])
  const image = useRef<HTMLImageElement>(null)
  const attachGestures = useGestures({ pan: crop, pinch: crop, wheelPinches: true })
  // The same frame object has to survive other renders. A new one would run the effect below, and
  // `show` lets go of the finger's grip.
  const frame = useMemo(() => view && photo && crop.frameFor(photo, view), [crop, photo, view])
  // Runs before the browser paints, so the photo is not seen unplaced.
  useLayoutEffect(() => {
    if (image.current && photo && frame) crop.show(image.current, photo, frame)
  }, [crop, photo, frame])

  return (
    <div ref={measure} className={styles.view}>
      <div ref={attachGestures} className={styles.photo} hidden={!frame}>
        <img
          ref={image}
          src={src}
          alt="要裁剪的照片"
          onLoad={({ currentTarget: { naturalWidth: width, naturalHeight: height } }) =>
            width > 0 && height > 0 ? setPhoto({ width, height }) : setBroken(true)
          }
          onError={() => setBroken(true)}
        />
      </div>
      {frame && (
        <div className={styles.frame} style={frame}>
          {children}
        </div>
      )}
      {isBroken && (
        <div className={styles.broken}>
          照片无法显示
          {children}
        </div>
      )}
    </div>
  )
}
