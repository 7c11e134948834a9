/** The list of the phone's albums. */

import { gridPicture } from '#app/pages/media/pictures/grid_picture.ts'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import styles from '#app/pages/photo/album/album_set.module.css'
import type { AlbumInfo } from '#packages/plumo_album/index.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * The component keeps no state. A tap hands the whole album to the owner, which closes the list
 * and loads that album.
 */
interface AlbumSetProps {
  albums: readonly AlbumInfo[]
  onTap: (album: AlbumInfo) => void
}

/**
 * The albums go through a `WindowedList`, so a row should not hold state that must outlive its
 * time on the screen. An album without a `coverId` keeps its cover element, but without a picture
 * in it.
 */
export const AlbumSet = ({ albums, onTap }: AlbumSetProps) => (
  <div className={styles.albums}>
    <WindowedList items={albums} rowGap={24}>
      {(album) => (
        <button type="button" className={styles.album} onClick={() => onTap(album)}>
          <span className={styles.cover}>
            {album.coverId && (
              <NativeImage image={gridPicture(album.coverId, album.coverModified)} />
            )}
          </span>
          <span className={styles.text}>
            <span className={styles.name}>{album.name}</span>
            <span className={styles.count}>{album.assetsCount}</span>
          </span>
        </button>
      )}
    </WindowedList>
  </div>
)
