/** Limits that the server sets for the app. */

import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'

/** The defaults. They stay where the server sends no value, or an invalid one. */
export const serverConfig = {
  /** The largest number of photos and clips in a one-click film. */
  maxNum: 10,
  /** Seconds between two requests for a live lesson that has not begun. */
  pollLiveDetailInterval: 10,
}

/** In seconds. A longer pause than a timer can hold would end at once. */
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
