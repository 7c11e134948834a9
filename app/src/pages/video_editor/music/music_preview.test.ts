/*
 * Checks which song a MusicPreview plays, and which address it hands to the player, as songs are
 * tapped, replaced, stopped or fail. The player's methods are replaced by spies, so a test reads
 * the outcome from the calls to play and stop and from the preview's playing value. That value
 * changes at once on a tap, while play is called only after some awaited steps, hence the polling.
 * The spies are shared by both tests, and their calls add up unless they are cleared.
 */
import { expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { readMusic } from '#app/model/music.ts'
import { MusicPreview } from '#app/pages/video_editor/music/music_preview.ts'
import { findSound } from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { AudioPlayer } from '#packages/plumo_audio_player/index.ts'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
vi.mock('#app/pages/video_editor/panels/sound/library_sounds.ts')
/**
 * Spying on the prototype reaches the player that each preview creates for itself in a private
 * field.
 */
const play = vi.spyOn(AudioPlayer.prototype, 'play').mockResolvedValue()
const stop = vi.spyOn(AudioPlayer.prototype, 'stop').mockResolvedValue()
vi.spyOn(AudioPlayer.prototype, 'loop').mockResolvedValue()

/**
 * All songs share one id and differ only in their address, which is what the preview tells them
 * apart by.
 */
const song = (name: string) =>
  readMusic({ id: 7, musicUrl: `https://static.plumo.example/${name}.m4a` })

test('plays the last tapped song until it is tapped again, or fails', async () => {
  const preview = new MusicPreview()
  const [one, other] = [song('one'), song('other')]
  for (const tapped of [one, other, one]) {
    preview.toggle(tapped)
    expect(preview.playing.value).toBe(tapped.musicUrl)
    // Waiting here lets each song reach the player before the next tap. Otherwise the next tap
    // would overtake it and its play call would be left out.
    await expect.poll(() => play.mock.lastCall?.[0]).toBe(tapped.musicUrl)
  }
  expect(play).toHaveBeenCalledTimes(3)
  stop.mockClear()
  preview.toggle(one)
  expect(preview.playing.value).toBeNull()
  expect(stop).toHaveBeenCalledOnce()

  // Two taps without waiting: the first song is no longer the newest when its lookup ends, so it
  // returns before it reaches the player. The count goes from 3 to 4, not to 5.
  preview.toggle(one)
  preview.toggle(other)
  await expect.poll(() => play).toHaveBeenCalledTimes(4)
  expect(play.mock.lastCall?.[0]).toBe(other.musicUrl)
  // A sound found on the device takes the place of the song's web address, and is played as a
  // local file.
  vi.mocked(findSound).mockResolvedValueOnce('/documents/res/music/one.m4a')
  preview.toggle(one)
  await expect.poll(() => play).toHaveBeenCalledTimes(5)
  expect(play).toHaveBeenLastCalledWith('/documents/res/music/one.m4a', { isLocal: true })

  // The rejection also puts the address among the failed ones, which is what makes the next tap
  // ask the server for a new address.
  play.mockRejectedValueOnce(new Error('offline'))
  preview.toggle(other)
  await expect.poll(() => preview.playing.value).toBeNull()
  expect(showQToast).toHaveBeenCalledWith('歌曲加载失败了，请点击重新加载')

  const newUrl = `${other.musicUrl}?sign=new`
  vi.spyOn(HttpService, 'requestMusicUrl').mockResolvedValueOnce(newUrl)
  preview.toggle(other)
  // The playing value keeps the song's own address although the player gets the new one, because
  // the rows compare it with their song's address.
  expect(preview.playing.value).toBe(other.musicUrl)
  await expect.poll(() => play.mock.lastCall?.[0]).toBe(newUrl)
})

test('a song that is looked up first ends the former one, whose late failure is not its own', async () => {
  const preview = new MusicPreview()
  const [late, wanted] = [song('late'), song('wanted')]
  // This first failure is preparation: only a song that has failed has its address looked up
  // again, and that lookup is the delay the test needs.
  play.mockRejectedValueOnce(new Error('expired'))
  preview.toggle(wanted)
  await expect.poll(() => preview.playing.value).toBeNull()
  preview.toggle(late)
  await expect.poll(() => play.mock.lastCall?.[0]).toBe(late.musicUrl)
  // The preview's player is private, so it is reached as the object on which play was last called.
  // Its errors are then sent by hand.
  const { errors } = play.mock.contexts.at(-1) as AudioPlayer

  // Keeps the lookup open until find is called. The Promise constructor runs its callback at once,
  // so find is already the resolver when it is used below.
  let find = (_url: string) => {}
  const found = new Promise<string>((resolve) => (find = resolve))
  vi.spyOn(HttpService, 'requestMusicUrl').mockReturnValueOnce(found)
  stop.mockClear()
  preview.toggle(wanted)
  expect(stop).toHaveBeenCalledOnce()
  // The failure handler is still that of the former song, since the new one is set only after the
  // lookup. It finds that its song is not the newest and leaves the playing value alone.
  errors.next('late')
  expect(preview.playing.value).toBe(wanted.musicUrl)
  find('https://static.plumo.example/new.m4a')
  await expect.poll(() => play.mock.lastCall?.[0]).toBe('https://static.plumo.example/new.m4a')

  stop.mockClear()
  // The same stream of errors now ends the song, because its own handler was set before play was
  // called.
  errors.next('wanted')
  expect(preview.playing.value).toBeNull()
  expect(stop).toHaveBeenCalledOnce()
})
