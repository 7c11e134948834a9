/** Plays music and sound effects: one sound at a time for each of the app's players. */

import { audioPlayerChannel } from '#host/engine/engine_channels.ts'
import { milliseconds } from '#host/engine/players/milliseconds.ts'
import { playableAddress } from '#host/engine/players/playable_address.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'

interface PlayerCall {
  readonly playerId: string
}

interface PlayCall extends PlayerCall {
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
  const app = new MethodChannel(audioPlayerChannel, link)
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

    const tell = (event: string, value: number | string | null) => {
      app.invokeMethod(`audio.${event}`, { playerId, value }).catch((error) => console.error(error))
    }
    const on = (event: string, react: () => void) => {
      audio.addEventListener(event, react, { signal })
    }
    on('durationchange', () => {
      if (Number.isFinite(audio.duration)) tell('onDuration', milliseconds(audio.duration))
    })
    on('timeupdate', () => tell('onCurrentPosition', milliseconds(audio.currentTime)))
    on('ended', () => {
      end(playerId)
      tell('onComplete', null)
    })
    on('error', () => {
      const reason = audio.error?.message
      end(playerId)
      tell('onError', `${url} cannot be played: ${reason}`)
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
    // Without an address it loads no further.
    sound.audio.removeAttribute('src')
    sound.audio.load()
  }

  serveBridge(audioPlayerChannel, link, {
    play: (values) => play(values as PlayCall),
    stop(values) {
      end((values as PlayerCall).playerId)
      return worked
    },
    setReleaseMode(values) {
      const { playerId } = values as PlayerCall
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
    // A page is silent until its user has touched it.
    const options = { capture: true, once: true, signal }
    window.addEventListener('pointerup', () => start(audio, signal), options)
  })
}
