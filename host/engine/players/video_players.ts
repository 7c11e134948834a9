/** The app's players for films and live streams. Both sides speak in JSON texts. */

import { videoPlayerChannel } from '#host/engine/engine_channels.ts'
import { MediaPlayer } from '#host/engine/players/media_player.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'

interface Film {
  readonly player: MediaPlayer
  url: string
  isLive: boolean
}

/** A call brings those of these values that it needs. */
interface Call {
  readonly textureId: number
  readonly url: string
  readonly type: number
  /** Milliseconds. */
  readonly location: number
  readonly left: number
  readonly right: number
  readonly rate: number
  readonly loop: boolean
}

const liveType = 1

/** The events that the app knows by their numbers. */
const events = { start: 1, bufferingStart: 6, bufferingEnd: 7, seek: 10 }

/** What the app hears of a player that it has just disposed of. */
const goneAnswer = { position: 0, result: false }

const calls: Record<string, (film: Film, call: Call) => unknown> = {
  prepare: ({ player, url }) => player.load(url),
  play: ({ player }) => player.play(),
  pause: ({ player }) => player.video.pause(),
  seekTo: ({ player }, { location }) => player.seek(location),
  position: ({ player }) => ({ position: player.position }),
  setVolume({ player }, { left, right }) {
    // A film has one volume here.
    player.video.volume = Math.max(left, right)
  },
  playbackRate({ player }, { rate }) {
    player.video.playbackRate = rate
  },
  setShouldLoop({ player }, { loop }) {
    player.video.loop = loop
  },
  refresh(film, { url, type }) {
    film.isLive = type === liveType
    film.url = url
    film.player.load(url)
  },
  retry: ({ player }) => ({ result: player.retry() }),
}

export function serveVideoPlayers(link: HostLink): void {
  const app = new MethodChannel(videoPlayerChannel, link)
  const films = new Map<number, Film>()

  function create({ url, type }: Call) {
    const tell = (report: string, values: object = {}) => {
      const text = JSON.stringify({ textureId: player.textureId, ...values })
      app.invokeMethod(report, [text]).catch((error) => console.error(error))
    }
    const tellEvent = (event: keyof typeof events) => {
      tell('onEvent', { what: events[event], extra: '0' })
    }
    const player = new MediaPlayer({
      onPrepared: (info) => tell('onPrepared', film.isLive ? { ...info, duration: 0 } : info),
      onResized: (width, height) => tell('onVideoSizeChanged', { width, height }),
      onPicture(after) {
        tellEvent(after)
        // The app shows a player after its first seek, but it never seeks in a live stream.
        if (after === 'start' && film.isLive) tellEvent('seek')
      },
      onBuffering: (isWaiting) => tellEvent(isWaiting ? 'bufferingStart' : 'bufferingEnd'),
      onBuffered(ranges) {
        const [, end = 0] = ranges.findLast(([start]) => start <= player.position) ?? []
        tell('onBufferingUpdate', { bufferedPosition: Math.floor(end / 1000) })
      },
      onCompleted: () => tell('onCompleted'),
      onFailed: (code, message) => tell('onError', { code: String(code), message }),
    })
    const film: Film = { player, url, isLive: type === liveType }
    films.set(player.textureId, film)
    return { textureId: player.textureId }
  }

  function dispose({ textureId }: Call) {
    films.get(textureId)?.player.dispose()
    films.delete(textureId)
  }

  const inJson = (answer: (call: Call) => unknown) => (text: unknown) =>
    JSON.stringify(answer(JSON.parse(text as string)))
  serveBridge(videoPlayerChannel, link, {
    create: inJson(create),
    dispose: inJson(dispose),
    ...Object.fromEntries(
      Object.entries(calls).map(([name, answer]) => [
        name,
        inJson((call) => {
          const film = films.get(call.textureId)
          return film ? answer(film, call) : goneAnswer
        }),
      ]),
    ),
  })
}
