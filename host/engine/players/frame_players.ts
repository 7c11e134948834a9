/** The app's players for one file of the phone each, which also give single pictures of it. */

import { framePlayerChannel, framePlayerEvents } from '#host/engine/engine_channels.ts'
import { MediaPlayer } from '#host/engine/players/media_player.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import { EventSource } from '#platform/event_channel.ts'
import type { HostLink } from '#platform/host_link.ts'

/** A call brings those of these values that it needs. */
interface Call {
  readonly textureId: number
  readonly looping: boolean
  readonly volume: number
  /** Milliseconds. */
  readonly location: number
}

const calls: Record<string, (player: MediaPlayer, call: Call) => unknown> = {
  setLooping(player, { looping }) {
    player.video.loop = looping
  },
  setVolume(player, { volume }) {
    player.video.volume = volume
  },
  play: (player) => player.play(),
  pause: (player) => player.video.pause(),
  seekTo: (player, { location }) => player.seek(location),
  position: (player) => player.position,
  dumpNextFrame: (player) => player.still(),
}

export function serveFramePlayers(link: HostLink): void {
  const players = new Map<number, MediaPlayer>()

  function create(values: unknown) {
    // The app learns the player's id first, and what happened until it listens after that.
    let startTelling = () => {}
    const isHeard = new Promise<void>((resolve) => {
      startTelling = resolve
    })
    const tell = async (event: string, values: object = {}) => {
      await isHeard
      events.send({ event, ...values })
    }
    const player = new MediaPlayer({
      onPrepared: (info) => tell('initialized', info),
      onBuffering: (isWaiting) => tell(isWaiting ? 'bufferingStart' : 'bufferingEnd'),
      onBuffered: (ranges) => tell('bufferingUpdate', { values: ranges }),
      onCompleted: () => tell('completed'),
      async onFailed(code, message) {
        await isHeard
        events.fail(String(code), message)
      },
    })
    const { textureId } = player
    const events = new EventSource<object>(framePlayerEvents + textureId, link, {
      onListen: startTelling,
    })
    players.set(textureId, player)
    player.load((values as { uri: string }).uri)
    return { textureId }
  }

  function dispose(values: unknown) {
    const { textureId } = values as Call
    players.get(textureId)?.dispose()
    players.delete(textureId)
    link.setHandler(framePlayerEvents + textureId, null)
  }

  serveBridge(framePlayerChannel, link, {
    init() {},
    create,
    dispose,
    ...Object.fromEntries(
      Object.entries(calls).map(([name, answer]) => [
        name,
        (values: unknown) => {
          const player = players.get((values as Call).textureId)
          return player && answer(player, values as Call)
        },
      ]),
    ),
  })
}
