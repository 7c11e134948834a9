/*
 * Answers the players' calls as the host would and sends events back, to check that each event
 * reaches only the player whose id it carries.
 */
import { expect, test, vi } from 'vitest'
import { AudioPlayer, type AudioPlayerState } from '#packages/plumo_audio_player/index.ts'
import { audioPlayerChannel } from '#platform/audio_player.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'

test('each player hears only of itself, and nothing once it is disposed', async () => {
  const [app, host] = linkPair()
  connectHost(app)
  const channel = new MethodChannel(audioPlayerChannel, host)
  const calls: [string, { playerId: string }][] = []
  channel.setMethodCallHandler(({ method, arguments: values }) => {
    calls.push([method, values as { playerId: string }])
    // A reply of 1 is what makes `play` and `stop` set the new state.
    return 1
  })
  const music = new AudioPlayer()
  const effect = new AudioPlayer()
  const states: (AudioPlayerState | null)[] = []
  const errors = vi.fn()
  effect.state.listen((state) => states.push(state))
  effect.errors.subscribe(errors)

  await music.play('https://static.plumo.example/song.mp3')
  await effect.play('/documents/res/music/bell.mp3', { isLocal: true })
  // The id is made inside the player, so it is read from the second `play` call, the one by
  // `effect`.
  const [, [, { playerId }]] = calls as [unknown, [string, { playerId: string }]]
  const tell = (event: string, value: unknown, id = playerId) =>
    channel.invokeMethod(`audio.${event}`, { playerId: id, value: value as string })
  await tell('onComplete', null)
  await tell('onError', 'broken file')
  expect(await tell('onComplete', null, 'nobody')).toBeNull()
  // An event without a handler is answered with null, just like one for an unknown player.
  expect(await tell('onSeekComplete', true)).toBeNull()
  effect.dispose()
  await tell('onNotificationPlayerStateChanged', true)

  expect(calls[1]).toEqual([
    'play',
    expect.objectContaining({ url: '/documents/res/music/bell.mp3', isLocal: true, volume: 1 }),
  ])
  expect(calls.at(-1)).toEqual(['stop', { playerId, mode: 'PlayerMode.MEDIA_PLAYER' }])
  // STOPPED comes from the error. The reply to the `stop` sent by `dispose` finds the player
  // already removed and adds nothing.
  expect(states).toEqual(['PLAYING', 'COMPLETED', 'STOPPED'])
  expect(errors.mock.calls).toEqual([['broken file']])
  expect(music.state.value).toBe('PLAYING')
})
