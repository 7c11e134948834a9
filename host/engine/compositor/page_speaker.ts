/**
 * Schedules the sound of a preview with Web Audio, buffer by buffer, and reports when each is
 * heard.
 */

import type { Heard, Sound } from '#host/engine/compositor/screen.ts'
import { sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { isFirefox } from '#host/engine/firefox.ts'

/** Latency in seconds from the arrival of a first buffer to its sound. */
const lead = 0.04
/** The resolution of the audio clock, in seconds. */
const clockStep = 0.03

let context: AudioContext | null = null

/** Autoplay policy: a page may be silent until its user has touched it. */
async function wakeContext(): Promise<AudioContext> {
  if (!context) {
    context = new AudioContext({ sampleRate, latencyHint: 'interactive' })
    const wake = () => context?.resume().catch(() => {})
    window.addEventListener('pointerup', wake, { capture: true, passive: true })
  }
  // Until then the promise of `resume` stays pending.
  await Promise.race([context.resume(), new Promise((resolve) => setTimeout(resolve, 200))])
  return context
}

export function servePageSpeaker(port: MessagePort): void {
  const sources = new Set<AudioBufferSourceNode>()
  let awake: Promise<AudioContext> | null = null
  let run = 0
  let played = 0
  /** When the next buffer starts: by the page's clock, and by the audio clock. */
  let next = 0
  let nextInContext = 0

  function stop() {
    for (const source of sources) source.stop()
    sources.clear()
  }

  function play([left, right]: readonly [Float32Array, Float32Array], audio: AudioContext) {
    const duration = left.length / sampleRate
    const now = performance.now() / 1000
    let at = Math.max(next, now + lead)
    let latency = 0
    if (audio.state === 'running') {
      const wanted = audio.currentTime + at - now
      // Gapless: consecutive buffers are joined to the sample.
      const start = Math.abs(wanted - nextInContext) < clockStep ? nextInContext : wanted
      const buffer = audio.createBuffer(2, left.length, sampleRate)
      buffer.copyToChannel(new Float32Array(left), 0)
      buffer.copyToChannel(new Float32Array(right), 1)
      const source = new AudioBufferSourceNode(audio, { buffer })
      source.connect(audio.destination)
      source.onended = () => sources.delete(source)
      source.start(start)
      sources.add(source)
      nextInContext = start + duration
      at = now + start - audio.currentTime
      // Reading it can freeze Firefox's page for good. There pictures take as long to the screen as
      // sound to the ear, so that they are together without it.
      if (!isFirefox) latency = audio.outputLatency || 0
    }
    next = at + duration
    const heard: Heard = { run, played, at: performance.timeOrigin + (at + latency) * 1000 }
    port.postMessage(heard)
    played += duration
  }

  port.onmessage = async ({ data }: MessageEvent<Sound>) => {
    if (data.kind === 'piece') {
      const ofRun = run
      const audio = await awake
      if (audio && run === ofRun) play(data.channels, audio)
      return
    }
    stop()
    run = data.kind === 'begin' ? data.run : 0
    played = 0
    next = 0
    awake = data.kind === 'begin' ? wakeContext() : null
  }
}
