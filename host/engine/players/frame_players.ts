/** The app's players for one file of the phone each, which also give single pictures of it. */

import { MediaPlayer } from '#host/engine/players/media_player.ts'
import { serveBridge } from '#platform/bridge.ts'
import { EventSource } from '#platform/event_channel.ts'
import { framePlayerChannel, framePlayerEvents } from '#platform/frame_player.ts'
import type { HostLink } from '#platform/host_link.ts'

export function serveFramePlayers(link: HostLink): void {
  // By texture id, which is also how the app names a player in each later call.
  const players = new Map<number, MediaPlayer>()

  function create({ uri }: { readonly uri: string }) {
    const player = new MediaPlayer({
      onPrepared: (info) => events.send({ event: 'initialized', ...info }),
      onBuffering: (isWaiting) =>
        events.send({ event: isWaiting ? 'bufferingStart' : 'bufferingEnd' }),
      onBuffered: (ranges) => events.send({ event: 'bufferingUpdate', values: ranges }),
      onCompleted: () => events.send({ event: 'completed' }),
      onFailed: (code, message) => events.fail(String(code), message),
    })
    const { textureId } = player
    // The channel is named after the texture id, so it can only be made after the player whose
    // reports use it. The app learns the id from the answer and subscribes later still, hence
    // early events are kept.
    const events = new EventSource(framePlayerEvents(textureId), link, { keepsEarly: true })
    players.set(textureId, player)
    // Comes last, since loading is what sets off the reports, and these need the event source.
    player.load(uri)
    return { textureId }
  }

  // The app may still ask for a player that it has just disposed of.
  serveBridge(framePlayerChannel, link, {
    init() {},
    create,
    setLooping({ textureId, looping }) {
      const player = players.get(textureId)
      if (player) player.video.loop = looping
    },
    setVolume({ textureId, volume }) {
      const player = players.get(textureId)
      if (player) player.video.volume = volume
    },
    play: ({ textureId }) => players.get(textureId)?.play(),
    pause: ({ textureId }) => players.get(textureId)?.video.pause(),
    seekTo: ({ textureId, location }) => players.get(textureId)?.seek(location),
    // A player that is gone stands at 0.
    position: ({ textureId }) => players.get(textureId)?.position ?? 0,
    // The promise of a present player may stay open until a frame arrives; failure, or no such
    // player, gives null.
    dumpNextFrame: ({ textureId }) => players.get(textureId)?.still() ?? null,
    // Ends the player before it is forgotten, then takes its event channel off the link. A second
    // call finds no player and does no harm.
    dispose({ textureId }) {
      players.get(textureId)?.dispose()
      players.delete(textureId)
      link.setHandler(framePlayerEvents(textureId), null)
    },
  })
}
