/** The app's players for films and live streams. Both sides speak in JSON texts. */

import { MediaPlayer } from '#host/engine/players/media_player.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import { fromJson, type JsonText, toJson } from '#platform/channel_contract.ts'
import type { HostLink } from '#platform/host_link.ts'
import {
  type CreatePlayerRequest,
  type PlayerRequest,
  videoPlayerChannel,
  videoPlayerEvents,
} from '#platform/video_player.ts'

interface Film {
  readonly player: MediaPlayer
  url: string
  isLive: boolean
}

const liveType = 1

/** Reads the JSON text of a request and writes that of the answer. */
const inJson =
  <Request, Reply>(answer: (request: Request) => Reply) =>
  (text: JsonText<Request>) =>
    toJson(answer(fromJson(text)))

export function serveVideoPlayers(link: HostLink): void {
  const app = reportsToApp(videoPlayerChannel, link)
  const films = new Map<number, Film>()

  function create({ url, type }: CreatePlayerRequest) {
    const aboutPlayer = <Values extends object>(values: Values) =>
      [toJson({ textureId: player.textureId, ...values })] as const
    const reportEvent = (what: number) => app.onEvent(aboutPlayer({ what, extra: '0' }))
    const player = new MediaPlayer({
      onPrepared: (info) =>
        app.onPrepared(aboutPlayer(film.isLive ? { ...info, duration: 0 } : info)),
      onResized: (width, height) => app.onVideoSizeChanged(aboutPlayer({ width, height })),
      onPicture(after) {
        if (after === 'start') reportEvent(videoPlayerEvents.firstVideoRenderingStart)
        // The app shows a player after its first seek, but it never seeks in a live stream.
        if (after === 'seek' || film.isLive) {
          reportEvent(videoPlayerEvents.firstVideoRenderingStartAfterSeek)
        }
      },
      onBuffering: (isWaiting) =>
        reportEvent(isWaiting ? videoPlayerEvents.bufferingStart : videoPlayerEvents.bufferingEnd),
      onBuffered(ranges) {
        const [, end = 0] = ranges.findLast(([start]) => start <= player.position) ?? []
        const bufferedPosition = Math.floor(end / 1000)
        app.onBufferingUpdate(aboutPlayer({ bufferedPosition }))
      },
      onCompleted: () => app.onCompleted(aboutPlayer({})),
      onFailed: (code, message) => app.onError(aboutPlayer({ code: String(code), message })),
    })
    const film: Film = { player, url, isLive: type === liveType }
    films.set(player.textureId, film)
    return { textureId: player.textureId }
  }

  /** A call for one player; there is none where the app has just disposed of it. */
  const onFilm = <Request extends PlayerRequest, Reply>(
    answer: (film: Film | undefined, request: Request) => Reply,
  ) => inJson((request: Request) => answer(films.get(request.textureId), request))

  serveBridge(videoPlayerChannel, link, {
    create: inJson(create),
    prepare: onFilm((film) => film?.player.load(film.url)),
    play: onFilm((film) => film?.player.play()),
    pause: onFilm((film) => film?.player.video.pause()),
    seekTo: onFilm((film, { location }) => film?.player.seek(location)),
    position: onFilm((film) => ({ position: film?.player.position ?? 0 })),
    setVolume: onFilm((film, { left, right }) => {
      // A film has one volume here.
      if (film) film.player.video.volume = Math.max(left, right)
    }),
    playbackRate: onFilm((film, { rate }) => {
      if (film) film.player.video.playbackRate = rate
    }),
    setShouldLoop: onFilm((film, { loop }) => {
      if (film) film.player.video.loop = loop
    }),
    refresh: onFilm((film, { url, type }) => {
      if (!film) return
      film.isLive = type === liveType
      film.url = url
      film.player.load(url)
    }),
    retry: onFilm((film) => ({ result: film?.player.retry() ?? false })),
    dispose: onFilm((film, { textureId }) => {
      film?.player.dispose()
      films.delete(textureId)
    }),
  })
}
