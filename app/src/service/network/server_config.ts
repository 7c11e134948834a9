/** Limits that the server sets for the app. */

import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'

/** Until the server has said otherwise, and where what it says makes no sense. */
export const serverConfig = {
  /** How many photos and clips a one-click film may take. */
  maxNum: 10,
  /** Seconds between two looks at a live lesson that has not begun. */
  pollLiveDetailInterval: 10,
}

/** Seconds. A timer takes a pause that is too long for it, as it takes none, and never rests. */
const pollingPauses = { shortest: 2, longest: 600 }

export async function initServerConfig(): Promise<void> {
  const { data } = await MicroMovieNetService.getMicroMovieConfig()
  const { microFilmMaxUpNum, pollLiveDetailInterval } = data ?? {}
  if (microFilmMaxUpNum && microFilmMaxUpNum > 1) serverConfig.maxNum = microFilmMaxUpNum
  if (pollLiveDetailInterval && pollLiveDetailInterval > 0) {
    const { shortest, longest } = pollingPauses
    const pause = Math.min(Math.max(pollLiveDetailInterval, shortest), longest)
    serverConfig.pollLiveDetailInterval = pause
  }
}
