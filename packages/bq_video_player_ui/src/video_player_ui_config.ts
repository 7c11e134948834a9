/** The configuration of a player view: its film, and the controls over it. */

import type { ReactNode } from 'react'
import type { Film } from '#packages/bq_video_player/index.ts'

export interface BQVideoPlayerVideoInfo {
  /** Views with the same id and address share one player; the address where nothing is said. */
  readonly videoId?: string | undefined
  /** The id of the film in the phone's records, where `videoId` says more; otherwise the same. */
  readonly streamId?: string | undefined
  readonly videoUrl: string | null | undefined
  /** As that of `Film`. Another function is another film. */
  readonly findUrl?: Film['findUrl']
  /** Seen until the film has its first picture. Without one the film shows a still of its own. */
  readonly coverUrl?: string | null | undefined
}

/** How film and cover fill the view, as in CSS: "contain" shows them whole, "fill" stretches them. */
export type PlayerFit = 'contain' | 'cover' | 'fill'

/** The parts of the player's controls. Parts that are left out are not shown. */
export interface BQVideoPlayerUIConfig {
  /** The top bar, with a back button and the title. */
  readonly showNavigationBar?: boolean
  readonly showCenterPlayButton?: boolean
  readonly showFullScreenButton?: boolean
  readonly showSpeedButton?: boolean
  /** Without it the bottom bar shows the `subTitle`. */
  readonly showSeekBar?: boolean
  readonly showPlayButton?: boolean
  /** Otherwise a double tap plays and pauses, and a tap shows and hides the bars. */
  readonly tapToPlayPause?: boolean
  readonly keepControlsVisible?: boolean
  readonly title?: string
  readonly subTitle?: string
  readonly fit: PlayerFit
  /** 40 where nothing is said. */
  readonly bottomBarHeight?: number
  /** Takes the place of the bottom bar; it may put the seek bar wherever it likes. */
  readonly bottomBarBuilder?: (seekBar: ReactNode) => ReactNode
}
