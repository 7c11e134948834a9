/*
 * Runs the pool through `VideoPlayerDelegate` against the real engine, with one film file that is
 * written before the tests. The pool belongs to its module and outlives a test, so each test
 * disposes of its delegates at the end.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import { files } from '#platform/files.ts'
import { textureCanvas } from '#platform/textures.ts'

startEngine()
const url = '/temporary/pool/film.mp4'
/**
 * The pool's key joins id and address, so different ids get separate players for the same file.
 */
const watch = (videoId: string) => new VideoPlayerDelegate({ url, videoId })
const rendered = (...delegates: VideoPlayerDelegate[]) =>
  expect.poll(() => delegates.every(({ value }) => value.value.isRendered)).toBe(true)
const textureOf = ({ value }: VideoPlayerDelegate) => value.value.textureId ?? -1

beforeAll(async () => {
  await files.write(url, await colourFilm(2))
})

test('of the players that nobody holds the last five stay open, and play on at once', async () => {
  const played = Array.from({ length: 7 }, (_, index) => watch(`video ${index}`))
  const textures: number[] = []
  for (const delegate of played) {
    delegate.playVideo()
    await rendered(delegate)
    textures.push(textureOf(delegate))
    delegate.stopVideo()
  }
  const open = () => textures.map((texture) => Boolean(textureCanvas(texture)))
  // Seven were left and five may idle, so the two left first, 0 and 1, are closed.
  await expect.poll(open).toEqual([false, false, true, true, true, true, true])

  const again = watch('video 4')
  again.playVideo()
  // Needs no polling: taking a pooled player copies its value to the new delegate at once.
  expect(again.value.value).toMatchObject({ textureId: textures[4], isRendered: true })
  for (const delegate of [...played, again]) delegate.dispose()
  await expect.poll(open).toEqual(textures.map(() => false))
})

test('two views of one film share a player, which lives as long as one of them', async () => {
  const [card, page] = [watch('shared'), watch('shared')]
  card.showStill()
  page.playVideo({ loop: true })
  await rendered(card, page)
  expect(textureOf(card)).toBe(textureOf(page))
  expect(card.value.value.isPlaying).toBe(true)

  const rounds = vi.fn()
  page.value.listen(({ isCompleted }) => isCompleted && rounds())
  page.seekTo(1800)
  // Awaited first, because a position from before the seek would already pass the next check.
  await expect.poll(() => rounds.mock.calls.length).toBeGreaterThan(0)
  await expect.poll(() => page.value.value.position).toBeLessThan(1800)
  expect(page.value.value.isPlaying).toBe(true)

  page.dispose()
  // Letting go pauses the shared player, but the card still holds it and keeps its picture.
  expect(card.value.value).toMatchObject({ isRendered: true, isPlaying: false })
  // Read before `dispose`, which resets the value and with it the texture.
  const texture = textureOf(card)
  card.dispose()
  await expect.poll(() => textureCanvas(texture)).toBe(undefined)
})
