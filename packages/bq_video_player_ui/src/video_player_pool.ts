/**
 * A reference-counted pool of players: two views of the same film share one player, and an unused
 * one stays open for a while, so that a return to its film starts at once.
 */

import { BQVideoPlayer, type Film } from '#packages/bq_video_player/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface ShownFilm extends Film {
  /** Views with the same id and address share one player. */
  readonly videoId: string
}

interface PooledPlayer {
  readonly player: BQVideoPlayer
  readonly holders: Set<object>
}

const idleLimit = 5
/** In LRU order: the one left last is at the end. */
const pool = new Map<string, PooledPlayer>()

const keyOf = ({ url, videoId }: ShownFilm) => `${videoId} ${url}`

/** Preloads the film. */
export function prepare(film: ShownFilm): void {
  const { holders } = enter(film)
  if (holders.size === 0) rest(film)
}

/** Acquires a player, which must be released. */
export function take(film: ShownFilm, holder: object): BQVideoPlayer {
  const { player, holders } = enter(film)
  holders.add(holder)
  return player
}

export function giveBack(film: ShownFilm, holder: object): void {
  const holders = pool.get(keyOf(film))?.holders
  if (holders?.delete(holder) && holders.size === 0) rest(film)
}

/** Releases the player and, unless others hold it, the phone's player with it. */
export function release(film: ShownFilm, holder: object): void {
  const pooled = pool.get(keyOf(film))
  pooled?.holders.delete(holder)
  if (pooled?.holders.size === 0) close(keyOf(film))
}

function enter(film: ShownFilm): PooledPlayer {
  if (!film.url) throw new RangeError('a film without an address')
  const known = pool.get(keyOf(film))
  if (known) return known
  const pooled = { player: new BQVideoPlayer(film), holders: new Set<object>() }
  pool.set(keyOf(film), pooled)
  unawaited(pooled.player.open(), 'opening a film')
  return pooled
}

function rest(film: ShownFilm): void {
  const key = keyOf(film)
  const pooled = pool.get(key)
  if (!pooled) return
  pool.delete(key)
  pool.set(key, pooled)
  const idle = [...pool].filter(([, { holders }]) => holders.size === 0)
  for (const [oldest] of idle.slice(0, -idleLimit)) close(oldest)
}

function close(key: string): void {
  pool.get(key)?.player.close()
  pool.delete(key)
}
