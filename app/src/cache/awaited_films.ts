/**
 * The films that a user has exported or ordered, and that the server does not list yet. They are kept
 * for the next start, since the app may end while the server takes its time.
 */

import { eventBus } from '#app/events/event_bus_hub.ts'
import { FilmAddedEvent } from '#app/events/film_added_event.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface AwaitedFilm {
  /** Null until the server has named an ordered film. */
  readonly id: string | null
  /** The time since which the server has told nothing of the film; null while it is being rendered. */
  readonly silentSince: number | null
  /** For a film without an id: the first one of the list when that was last read; empty if it had none. */
  readonly formerFirst?: string
}

type UserId = string | null

const keyOf = (userId: UserId, sourceType: number) => `awaited_films_${sourceType}_${userId}`
const films = new Map<string, readonly AwaitedFilm[]>()

export function awaitedFilms(userId: UserId, sourceType: number): readonly AwaitedFilm[] {
  const key = keyOf(userId, sourceType)
  return films.get(key) ?? JSON.parse(SpUtil.getString(key) ?? '[]')
}

export function keepAwaitedFilms(
  userId: UserId,
  sourceType: number,
  awaited: readonly AwaitedFilm[],
): void {
  const text = JSON.stringify(awaited)
  if (text === JSON.stringify(awaitedFilms(userId, sourceType))) return
  const key = keyOf(userId, sourceType)
  films.set(key, awaited)
  unawaited(SpUtil.putString(key, text), 'remembering the awaited films')
}

/** Has new films looked for until the server lists them. */
export function awaitFilms(
  userId: UserId,
  sourceType: number,
  ids: readonly AwaitedFilm['id'][],
): void {
  const added = ids.map((id) => ({ id, silentSince: Date.now() }))
  keepAwaitedFilms(userId, sourceType, [...awaitedFilms(userId, sourceType), ...added])
  eventBus.fire(new FilmAddedEvent(sourceType))
}

/** Leaves out films of which the server has told. Unknown ones must be some that were ordered. */
export function withoutFilms(
  awaited: readonly AwaitedFilm[],
  ids: readonly string[],
): readonly AwaitedFilm[] {
  let unknown = ids.filter((id) => !awaited.some((film) => film.id === id)).length
  return awaited.filter(({ id }) => (id === null ? unknown-- <= 0 : !ids.includes(id)))
}
