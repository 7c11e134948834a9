/*
 * Shows VyImage in a real browser and reads from naturalWidth what the element holds: 0 for
 * nothing yet, 1 for the transparent pixel, 720 for a sample cover. Pictures are lost either
 * through a replaced HTTP client or by swallowing the browser's load event. Where pauses matter,
 * only the timeouts and performance are faked, so frames, observers and loading stay real while
 * the test moves the clock. Failures are remembered by address across elements, so the tests of
 * lost pictures use names of their own.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, test, vi } from 'vitest'
import { appState } from '#packages/page_lifecycle/index.ts'
import {
  fetchPicturesWithPhone,
  loadMissingPictures,
  VyImage,
} from '#packages/plumo_image/index.ts'
import { wrapHttpClient } from '#platform/http.ts'

// The clock and the getters on the image prototype belong to the whole page, so they are put back
// even when a test fails.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a picture that leaves stops loading while it is still in the document', () => {
  const root = createRoot(document.body)
  flushSync(() => root.render(<VyImage src="https://cdn.example/picture.png" />))
  const image = document.querySelector('img') as HTMLImageElement
  // The check runs inside the effect's cleanup, the one moment that shows whether the element was
  // still in the document.
  const removeAttribute = vi.spyOn(image, 'removeAttribute').mockImplementation((name) => {
    expect([name, image.isConnected]).toEqual(['src', true])
  })
  flushSync(() => root.render(null))
  expect(removeAttribute).toHaveBeenCalledOnce()
  root.unmount()
})

test('a missing picture leaves its box plain and says so, until another one comes', async () => {
  const root = createRoot(document.body)
  const onError = vi.fn()
  const show = (src: string) =>
    flushSync(() => root.render(<VyImage src={src} onError={onError} />))
  const width = () => document.querySelector('img')?.naturalWidth
  show('/missing.jpg')
  await expect.poll(width).toBe(1)
  // The error is passed on only when the transparent pixel has loaded in place of the picture, so
  // it may come a little after the failure.
  await expect.poll(() => onError).toHaveBeenCalledOnce()
  show('/assets/sample/covers/cover_01.jpg')
  await expect.poll(width).toBe(720)
  expect(onError).toHaveBeenCalledOnce()
  root.unmount()
})

test('a picture goes as soon as another one is to be shown in its place', async () => {
  const root = createRoot(document.body)
  const show = (src: string) => flushSync(() => root.render(<VyImage src={src} />))
  const width = () => document.querySelector('img')?.naturalWidth
  show('/assets/sample/covers/cover_01.jpg')
  await expect.poll(width).toBe(720)
  show('/assets/sample/covers/cover_02.jpg?slow')
  // The new address gets a new element, which has no picture yet. A reused element would still
  // show the old one with a width of 720.
  expect(width()).toBe(0)
  root.unmount()
})

test('a missing picture comes when it is asked for again', async () => {
  const root = createRoot(document.body)
  flushSync(() => root.render(<VyImage src="/assets/sample/covers/cover_01.jpg" />))
  const image = document.querySelector('img') as HTMLImageElement
  await expect.poll(() => image.naturalWidth).toBe(720)
  // As if the network had been lost before it came.
  image.dispatchEvent(new Event('error'))
  // The picture had come and was no longer expected; the error enters it again under its current
  // address. Left alone, it would now pause for five seconds.
  await expect.poll(() => image.naturalWidth).toBe(1)
  loadMissingPictures()
  await expect.poll(() => image.naturalWidth).toBe(720)
  root.unmount()
})

test('while debug tools want it, pictures come through the phone', async () => {
  const photo = await (await fetch('/assets/sample/covers/cover_01.jpg')).bytes()
  const connection = { remoteAddress: '', remotePort: 0, localPort: 0 }
  let isOnline = false
  let answer = () => {}
  // Holds back the first reply, so that the placeholder can be observed while the request is still
  // running.
  const answered = new Promise<void>((resolve) => {
    answer = resolve
  })
  wrapHttpClient(() => async ({ url }) => {
    await answered
    if (!isOnline) throw new Error('no network')
    // Without a content type the blob has an empty one, and the browser has to tell the format
    // from the bytes.
    return { status: 200, statusText: '', headers: [], body: photo, url, connection }
  })
  let isWanted = true
  const loaded = vi.fn()
  fetchPicturesWithPhone(() => isWanted)
  const root = createRoot(document.body)
  const show = (src: string) => flushSync(() => root.render(<VyImage src={src} onLoad={loaded} />))
  show('https://cdn.example/cover.jpg')
  const shown = () => document.querySelector('img') as HTMLImageElement
  await expect.poll(() => shown().naturalWidth).toBe(1)
  expect(loaded).not.toHaveBeenCalled()
  answer()
  // This load is that of the transparent pixel after the failed request. The earlier placeholder,
  // notYet, is kept from the listener.
  await expect.poll(() => loaded).toHaveBeenCalledOnce()
  isOnline = true
  loadMissingPictures()
  await expect.poll(() => shown().naturalWidth).toBe(720)

  // The way is chosen once per element and address, so the same address stays with the phone and
  // its blob, while the next address asks again.
  isWanted = false
  show('https://cdn.example/cover.jpg') // what has begun goes on
  expect(shown().src).toContain('blob:')
  show('/assets/sample/covers/cover_02.jpg')
  await expect.poll(() => shown().src).toContain('cover_02.jpg')
  root.unmount()
})

/** Lets a picture fail that the phone fetches, and counts its requests. */
async function losePicture(name = 'lost.jpg') {
  // Fails every request until a test gives it another result.
  const request = vi.fn(async () => {
    throw new Error('lost on the way')
  })
  wrapHttpClient(() => request)
  fetchPicturesWithPhone(() => true)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  const page = document.body.appendChild(document.createElement('div'))
  const root = createRoot(page)
  flushSync(() => root.render(<VyImage src={`https://cdn.example/${name}`} />))
  // The mark disappears when the failure has put the plain pixel in. From then on the first pause
  // of five seconds runs on the faked clock.
  await expect.poll(() => page.querySelector('img')?.src).not.toContain('#notYet')
  // The request that has just failed is cleared, so tests count only the repeated ones.
  return { page, root, request: request.mockClear() }
}

/**
 * Hiding the container is noticed by the picture's ResizeObserver, whereas the app state reaches
 * all expected pictures through its listener.
 */
const waysToFront = [
  [
    'its page comes to the front',
    (page: HTMLElement, isShown: boolean) => (page.hidden = !isShown),
  ],
  [
    'the app comes to the front',
    (_: HTMLElement, isShown: boolean) => (appState.value = isShown ? 'resumed' : 'paused'),
  ],
] as const

/**
 * Resize observers report after the animation callbacks of a frame, so their reports are in by the
 * time the second frame begins.
 */
const twoFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))

test.each(waysToFront)(
  'a lost picture is requested again when %s, and not before',
  async (_, show) => {
    const { page, root, request } = await losePicture()
    show(page, false)
    await twoFrames()
    // The pause ends once within this hour, but its timer finds the picture out of sight and
    // neither requests it nor starts another pause.
    await vi.advanceTimersByTimeAsync(3_600_000)
    expect(request).not.toHaveBeenCalled()
    show(page, true)
    await expect
      .poll(async () => {
        // The new request waits on a timeout of zero, which needs the faked clock to move. Steps
        // of one millisecond stay far from the next pause.
        await vi.advanceTimersByTimeAsync(1)
        return request.mock.calls.length
      })
      .toBe(1)
    root.unmount()
  },
)

test.each(waysToFront)('a slow picture that is on its way goes on when %s', async (_, show) => {
  const { page, root, request } = await losePicture('slow.jpg')
  // From now on a request neither succeeds nor fails. The pause ends after five seconds, so one is
  // on its way at six.
  request.mockReturnValue(new Promise<never>(() => {}))
  await vi.advanceTimersByTimeAsync(6_000)
  for (const isShown of [false, true]) {
    show(page, isShown)
    await twoFrames()
  }
  // Time enough for a wrongly started retry, whose pause would be zero, to be counted.
  await vi.advanceTimersByTimeAsync(1_000)
  expect(request).toHaveBeenCalledOnce()
  root.unmount()
})

test('a picture that is gone for good is requested ever more rarely, until it leaves', async () => {
  const { root, request } = await losePicture('gone.jpg')
  await vi.advanceTimersByTimeAsync(6_000)
  expect(request).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(3_600_000)
  // The pauses are 5, 10, 20, 40, 80 and 160 seconds, then 300 each. Requests thus fall at 5, 15,
  // 35, 75, 155 and 315 seconds and every 300 after that: 16 in all.
  expect(request.mock.calls.length).toBeLessThan(20)
  flushSync(() => root.unmount())
  request.mockClear()
  await vi.advanceTimersByTimeAsync(36_000_000)
  expect(request).not.toHaveBeenCalled()
})

test('a carousel with a picture that is gone keeps the pauses, until the network is back', async () => {
  const { root, request } = await losePicture('banner.jpg')
  const requestsWithin = async (time: number) => {
    request.mockClear()
    await vi.advanceTimersByTimeAsync(time)
    return request.mock.calls.length
  }
  // Each turn shows it in a new element.
  for (let turn = 0; turn < 40; turn++) {
    flushSync(() => root.render(<VyImage key={turn} src="https://cdn.example/banner.jpg" />))
    // A new element requests at once, and once more if the pause of the address ends during its
    // turn. Failures before that end do not lengthen the pause.
    expect(await requestsWithin(5_000)).toBeLessThan(3)
  }
  // The 40 turns end at 200 seconds, within the pause that runs from 155 to 315. Requests follow
  // at 315, 615, 915 and 1215 seconds; the next would be at 1515, after the window has closed at
  // 1400.
  expect(await requestsWithin(1_200_000)).toBe(4)
  loadMissingPictures()
  // With the count back at zero, one request goes out at once and one after five seconds; the next
  // pause lasts ten.
  expect(await requestsWithin(6_000)).toBe(2)
  root.unmount()
})

test.each([
  { reply: 'never comes', width: 0, loading: 'eager' },
  { reply: 'stops half-way', width: 720, loading: 'eager' },
  { reply: 'never comes', width: 0, loading: 'lazy' },
] as const)('a picture ($loading) whose reply $reply is requested again', async (picture) => {
  const { width, loading } = picture
  fetchPicturesWithPhone(() => false)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  const cover = new URL('/assets/sample/covers/cover_01.jpg', location.href).href
  // Nobody hears of the first reply.
  vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(false)
  // With a width of 720 the picture seems to have begun, which gives it 2 × 15 = 30 seconds of
  // patience. With 0 it has the usual 15.
  vi.spyOn(HTMLImageElement.prototype, 'naturalWidth', 'get').mockReturnValue(width)
  const lost = new Promise((resolve) => {
    const lose = (event: Event) => {
      if ((event.target as HTMLImageElement).src !== cover) return
      // Caught on the way down from the document, the event never reaches the image, so React does
      // not hear of it. The listener then removes itself to let the second load through.
      event.stopImmediatePropagation()
      document.removeEventListener('load', lose, true)
      resolve(event)
    }
    document.addEventListener('load', lose, true)
  })
  const loaded: string[] = []
  const root = createRoot(document.body)
  // The carousel beside it goes on.
  let slide = 0
  // Each call replaces only the neighbour. Its arrivals extend the cover's patience only if it was
  // requested less than five seconds after the cover; otherwise the steady slides would put off
  // the retry for ever.
  const showNextSlide = () =>
    flushSync(() =>
      root.render(
        <>
          <VyImage
            src={cover}
            loading={loading}
            onLoad={(event) => loaded.push(event.currentTarget.src)}
          />
          <VyImage key={slide++} src="/assets/sample/covers/cover_02.jpg" />
        </>,
      ),
    )
  showNextSlide()
  await lost
  expect(loaded).toEqual([])
  await expect
    .poll(async () => {
      showNextSlide()
      await vi.advanceTimersByTimeAsync(1_000)
      return loaded
    })
    .toContain(cover)
  // The list may also hold the transparent pixel, whose load is passed on too, so the check above
  // asks only that the cover is among the entries.
  root.unmount()
})

test('a lazy picture has time until it comes into view', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  const root = createRoot(document.body)
  flushSync(() =>
    root.render(
      <>
        <div style={{ height: 20_000 }} />
        <VyImage src="/assets/sample/covers/cover_01.jpg" loading="lazy" />
      </>,
    ),
  )
  const image = document.querySelector('img') as HTMLImageElement
  // An intersection observer reports soon after it starts, even for an element out of view. The
  // picture's own observer was set earlier, so its first report must not start the patience
  // either.
  await new Promise((resolve) => new IntersectionObserver(resolve).observe(image))
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(image.src).toContain('cover_01.jpg')
  root.unmount()
})
