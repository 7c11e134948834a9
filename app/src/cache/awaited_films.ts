/**
 * The films that a user has exported or ordered, and that the server does not list yet. They are kept
 * for the next start, since the app may end while the server takes its time.
 */

import { eventBus } from '#app/events/event_bus_hub.ts'
import { FilmAddedEvent } from '#app/events/film_added_event.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface AwaitedFilm {
  /** Null stands for an order of which the server has named no film yet. */
  readonly id: string | null
  /** When the server has accepted the film, or last named it as one that is being rendered. */
  readonly namedAt: number
  /** The reply to the order was lost: there may be no film. */
  readonly isDoubtful?: boolean
}

type UserId = string | null
type FilmIds = readonly AwaitedFilm['id'][]

/** Milliseconds after which a film that is no longer named is given up. */
const patience = 15 * 60_000

const keyOf = (userId: UserId, sourceType: number) => `awaited_films_${sourceType}_${userId}`
const films = new Map<string, readonly AwaitedFilm[]>()

export function awaitedFilms(userId: UserId, sourceType: number): readonly AwaitedFilm[] {
  const key = keyOf(userId, sourceType)
  const kept = films.get(key) ?? (JSON.parse(SpUtil.getString(key) ?? '[]') as AwaitedFilm[])
  return kept.filter(({ namedAt }) => Date.now() - namedAt < patience)
}

/** Has new films looked for until the server lists them. */
export function awaitFilms(userId: UserId, sourceType: number, ids: FilmIds): void {
  noteFilms(userId, sourceType, ids)
  eventBus.fire(new FilmAddedEvent(sourceType))
}

/** Notes films that the server has named. An unknown one is taken for the first of an order. */
export function noteFilms(userId: UserId, sourceType: number, ids: FilmIds): void {
  const before = awaitedFilms(userId, sourceType)
  const hasNew = ids.some((id) => before.every((film) => film.id !== id))
  const others = before.filter(({ id }) => !ids.includes(id) && (id !== null || !hasNew))
  keep(userId, sourceType, [...others, ...ids.map((id) => ({ id, namedAt: Date.now() }))])
}

/** Goes on looking for the films of an order of which nobody knows whether it has reached the server. */
export function doubtOrder(userId: UserId, sourceType: number): void {
  const awaited = awaitedFilms(userId, sourceType)
  const doubted = awaited.map((film) => (film.id ? film : { ...film, isDoubtful: true }))
  keep(userId, sourceType, doubted)
}

/** Ends the wait for films that the server lists, or that the user has deleted. */
export function forgetFilms(userId: UserId, sourceType: number, ids: FilmIds): void {
  const others = awaitedFilms(userId, sourceType).filter(({ id }) => !ids.includes(id))
  keep(userId, sourceType, others)
}

function keep(userId: UserId, sourceType: number, awaited: readonly AwaitedFilm[]): void {
  const key = keyOf(userId, sourceType)
  const text = JSON.stringify(awaited)
  films.set(key, awaited)
  if (text === (SpUtil.getString(key) ?? '[]')) return
  unawaited(SpUtil.putString(key, text), 'remembering the awaited films')
}
