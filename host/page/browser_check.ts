/**
 * Finds out what this browser lacks for making films. Runs in a worker, as the media engine does: some
 * browsers have WebGL only in pages.
 */

/** As the engine writes films, and as most phones do. */
const film = { codec: 'avc1.640034', width: 720, height: 1280 }
const sound = { codec: 'mp4a.40.2', sampleRate: 44_100, numberOfChannels: 2 }

/** Each rejects where the browser does not even know the class. */
const needs: Readonly<Record<string, () => Promise<boolean | undefined>>> = {
  'H.264 解码': async () => (await VideoDecoder.isConfigSupported(film)).supported,
  'H.264 编码': async () => (await VideoEncoder.isConfigSupported(film)).supported,
  'AAC 解码': async () => (await AudioDecoder.isConfigSupported(sound)).supported,
  async 'WebGL 2'() {
    const gl = new OffscreenCanvas(1, 1).getContext('webgl2')
    gl?.getExtension('WEBGL_lose_context')?.loseContext()
    return gl !== null
  },
}

async function findMissing(): Promise<string[]> {
  const names = Object.entries(needs).map(async ([name, isThere]) =>
    (await isThere().catch(() => false)) ? [] : [name],
  )
  return (await Promise.all(names)).flat()
}

findMissing().then((missing) => self.postMessage(missing), console.error)
