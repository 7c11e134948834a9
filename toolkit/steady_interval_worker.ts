/** Ticks for `steadyInterval`. */

self.onmessage = ({ data: milliseconds }: MessageEvent<number>) => {
  setInterval(() => self.postMessage(null), milliseconds)
}
