/** Plays music and sound effects: one sound at a time for each of the app's players. */

import { milliseconds } from '#host/engine/players/milliseconds.ts'
import { playableAddress } from '#host/engine/players/playable_address.ts'
import { audioPlayerChannel } from '#platform/audio_player.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'

interface PlayCall {
  readonly playerId: string
  readonly url: string
  readonly volume: number
}

interface Sound {
  readonly audio: HTMLAudioElement
  /** Ends its reports, and what still waits to play it. */
  readonly ending: AbortController
}

const worked = 1

export function serveAudioPlayers(link: HostLink): void {
  const app = reportsToApp(audioPlayerChannel, link)
  const sounds = new Map<string, Sound>()
  /** A player keeps on looping from one sound to the next. */
  const looping = new Set<string>()

  function play({ playerId, url, volume }: PlayCall) {
    end(playerId)
    const audio = new Audio(playableAddress(url))
    audio.volume = volume
    audio.loop = looping.has(playerId)
    const ending = new AbortController()
    const { signal } = ending
    sounds.set(playerId, { audio, ending })

    const on = (event: string, react: () => void) => {
      audio.addEventListener(event, react, { signal })
    }
    on('durationchange', () => {
      if (Number.isFinite(audio.duration))
        app['audio.onDuration']({ playerId, value: milliseconds(audio.duration) })
    })
    on('timeupdate', () => {
      const value = milliseconds(audio.currentTime)
      app['audio.onCurrentPosition']({ playerId, value })
    })
    on('ended', () => {
      end(playerId)
      app['audio.onComplete']({ playerId, value: null })
    })
    on('error', () => {
      const reason = audio.error?.message
      end(playerId)
      const value = `${url} cannot be played: ${reason}`
      app['audio.onError']({ playerId, value })
    })
    start(audio, signal)
    return worked
  }

  function end(playerId: string) {
    const sound = sounds.get(playerId)
    if (!sound) return
    sounds.delete(playerId)
    sound.ending.abort()
    sound.audio.pause()
    // Without a source the element stops loading.
    sound.audio.removeAttribute('src')
    sound.audio.load()
  }

  serveBridge(audioPlayerChannel, link, {
    play,
    stop({ playerId }) {
      end(playerId)
      return worked
    },
    setReleaseMode({ playerId }) {
      looping.add(playerId)
      const sound = sounds.get(playerId)
      if (sound) sound.audio.loop = true
      return worked
    },
  })
}

function start(audio: HTMLAudioElement, signal: AbortSignal): void {
  audio.play().catch((error) => {
    // All other failures are events of the element.
    if (error.name !== 'NotAllowedError') return
    // Autoplay policy: a page is silent until its user has touched it.
    const options = { capture: true, once: true, signal }
    window.addEventListener('pointerup', () => start(audio, signal), options)
  })
}
