import { useRef } from 'react'
import { useLoadAgain } from '#app/components/standard/use_load_again.ts'
import styles from '#app/pages/video_editor/music/widget/music_content_error_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { inSight } from '#toolkit/in_sight.ts'

interface MusicContentErrorWidgetProps {
  /** Whether the list is empty or has failed to load. */
  readonly type: 'Empty' | 'Error'
  readonly onTap: () => void
}

/** Replaces a list of songs, and offers the user a way to continue. */
export function MusicContentErrorWidget({ type, onTap }: MusicContentErrorWidgetProps) {
  const view = useRef<HTMLDivElement>(null)
  useLoadAgain(type === 'Error', () => inSight(view.current), onTap)
  return (
    <div ref={view} className={styles.content}>
      {type === 'Empty' ? (
        <>
          <p>你还没有使用过歌曲</p>
          <p>快去为你的视频选择一首背景音乐吧</p>
        </>
      ) : (
        <>
          <p>加载失败了</p>
          <p>看来网络不给力呀</p>
        </>
      )}
      <button type="button" onClick={onTap}>
        {type === 'Error' && (
          <img src={imgNoX('icon_reload_48px_normal@3x')} alt="" width={16} height={16} />
        )}
        {type === 'Empty' ? '去选歌' : '点击重试'}
      </button>
    </div>
  )
}
