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
  /** Whether "onPrepared" is promised, as after "prepare" and "retry". A "refresh" promises none. */
  isAwaited: boolean
}

const liveType = 1

/** Reads the JSON text of a request and writes that of the result. */
const inJson =
  <Request, Result>(answer: (request: Request) => Result) =>
  (text: JsonText<Request>) =>
    toJson(answer(fromJson(text)))

/** The answer where there is no result: phones may answer anything, and the app must not read it. */
const done = 'OK'

export function serveVideoPlayers(link: HostLink): void {
  const app = reportsToApp(videoPlayerChannel, link)
  const films = new Map<number, Film>()

  function create({ url, type }: CreatePlayerRequest) {
    const aboutPlayer = <Values extends object>(values: Values) =>
      [toJson({ textureId: player.textureId, ...values })] as const
    const reportEvent = (what: number) => app.onEvent(aboutPlayer({ what, extra: '0' }))
    const player = new MediaPlayer({
      onPrepared(info) {
        if (!film.isAwaited) return
        film.isAwaited = false
        app.onPrepared(aboutPlayer(film.isLive ? { ...info, duration: 0 } : info))
      },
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
    const film: Film = { player, url, isLive: type === liveType, isAwaited: true }
    films.set(player.textureId, film)
    return { textureId: player.textureId }
  }

  /** A call for one player; there is none where the app has just disposed of it. */
  const askFilm = <Request extends PlayerRequest, Result>(
    answer: (film: Film | undefined, request: Request) => Result,
  ) => inJson((request: Request) => answer(films.get(request.textureId), request))
  const tellFilm =
    <Request extends PlayerRequest>(act: (film: Film, request: Request) => void) =>
    (text: JsonText<Request>) => {
      const request = fromJson(text)
      const film = films.get(request.textureId)
      if (film) act(film, request)
      return done
    }

  serveBridge(videoPlayerChannel, link, {
    create: inJson(create),
    prepare: tellFilm((film) => film.player.load(film.url)),
    play: tellFilm((film) => film.player.play()),
    pause: tellFilm((film) => film.player.video.pause()),
    seekTo: tellFilm((film, { location }) => film.player.seek(location)),
    position: askFilm((film) => ({ position: film?.player.position ?? 0 })),
    setVolume: tellFilm((film, { left, right }) => {
      // A film has one volume here.
      film.player.video.volume = Math.max(left, right)
    }),
    playbackRate: tellFilm((film, { rate }) => {
      film.player.video.playbackRate = rate
      // With each new address the element goes back to this one.
      film.player.video.defaultPlaybackRate = rate
    }),
    setShouldLoop: tellFilm((film, { loop }) => {
      film.player.video.loop = loop
    }),
    refresh: tellFilm((film, { url, type }) => {
      film.isLive = type === liveType
      film.url = url
      film.player.load(url)
      film.player.play()
    }),
    retry: askFilm((film) => {
      if (!film?.player.retry()) return { result: false }
      film.isAwaited = true
      return { result: true }
    }),
    dispose: tellFilm((film, { textureId }) => {
      film.player.dispose()
      films.delete(textureId)
    }),
  })
}
