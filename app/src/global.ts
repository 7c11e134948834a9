/** Values that the server sets for the app, and that screens leave for one another. */

import type { OneClickMovie } from '#app/model/feed_movie.ts'
import { Notifier } from '#toolkit/notifier.ts'

export const Global = {
  /** How many photos and clips a one-click film may take; -1 until the server has said it. */
  maxNum: -1,
  /** Seconds between two looks at a live lesson that has not begun. */
  pollLiveDetailInterval: 10,
  /** Samples of one-click films, as soon as the home tab has them. */
  movieList: new Notifier<readonly OneClickMovie[] | null>(null),
  /** The ranking of popular videos that was chosen last: 0 by heat, 1 by comments, 2 by likes. */
  hotTabChildBtnIndex: 0,
}
