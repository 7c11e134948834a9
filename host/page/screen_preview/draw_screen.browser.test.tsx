/*
 * Draws small pages with `drawScreen` in a real browser and checks pixels of the canvas that comes
 * back. `HTMLImageElement.prototype.decode` is replaced before the module under test is imported,
 * because that module wraps whichever `decode` it finds when it loads. The elements that the tests
 * append stay in the document, so each test draws just the element that it made.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'

const { decode } = HTMLImageElement.prototype
// As in a tab that was never in front.
HTMLImageElement.prototype.decode = function () {
  return document.hidden ? new Promise(() => {}) : decode.call(this)
}
/**
 * A static import would run before the assignment above, and the stub would then cover the
 * module's own `decode` instead of lying beneath it.
 */
const { drawScreen } = await import('#host/page/screen_preview/draw_screen.ts')

test('an icon that begins empty is drawn as it ends', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  const icon = screen.appendChild(new Image(24, 24))
  const animation = await (await fetch('/assets/images/tab_inspiration_icon.gif')).blob()
  // A `blob:` address has no `.gif` ending, so the animation has to be told by the type of the
  // fetched blob.
  icon.src = URL.createObjectURL(animation)
  await icon.decode()

  const picture = await drawScreen(screen, 1)
  const { data } = picture.getContext('2d')?.getImageData(0, 0, 24, 24) ?? { data: [] }
  // On the white ground an empty frame leaves all values at 255, so one below 100 means that ink
  // was drawn.
  expect(data.some((value) => value < 100)).toBe(true)
})

test('a page that nobody has looked at yet is drawn, too', async () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  onTestFinished(() => hidden.mockRestore())
  const screen = document.body.appendChild(document.createElement('div'))
  const picture = screen.appendChild(new Image(24, 24))
  // Waits for `load`, as `decode` would never settle while the page counts as hidden.
  const loaded = new Promise((resolve) => picture.addEventListener('load', resolve))
  picture.src = '/assets/images/ic_download.png'
  await loaded
  expect((await drawScreen(screen, 1)).width).toBe(screen.clientWidth)
})

test('a film that a worker draws is shown with its current picture', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  const canvas = screen.appendChild(document.createElement('canvas'))
  const film = canvas.transferControlToOffscreen().getContext('2d')
  for (const colour of ['#f00', '#00f']) {
    if (film) film.fillStyle = colour
    film?.fillRect(0, 0, 300, 150)
    // Polled, since the page's canvas shows a new offscreen picture only after a while. The second
    // colour proves that no earlier picture is reused.
    await expect.poll(async () => colourAt(await drawScreen(screen, 1), 150, 75)).toBe(colour)
  }
})

test('scrolled elements look as on the screen, with what sticks to their edges', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  const cards = ['red', 'lime', 'blue', 'yellow', 'aqua']
    .map((colour) => `<div class="card" style="background: ${colour}"></div>`)
    .join('')
  const styles = document.head.appendChild(document.createElement('style'))
  styles.textContent = `
    .scroller { overflow: auto; width: 200px; height: 80px; margin-bottom: 20px }
    .strip { display: flex; gap: 10px }
    .card { flex: none; width: 70px; height: 50px }
    .corner { position: sticky; top: 0; left: 0; background: purple }
    .pages { scroll-snap-type: x mandatory }
    .pages > .card { width: 200px; scroll-snap-align: start }`
  screen.innerHTML = `
    <div class="scroller strip">${cards}</div>
    <div class="scroller"><div class="card corner"></div><div class="strip">${cards}</div>${cards}</div>
    <div class="scroller strip pages">${cards}</div>`
  // The first strip is 5 × 70 + 4 × 10 = 390 wide in a box of 200, so it stops at 190. In the last
  // one, 210 is where the second page starts, 200 plus the gap, so its own snapping keeps it
  // there.
  for (const scroller of screen.querySelectorAll('.scroller')) scroller.scrollTo(210, 30)

  const shown = new Image()
  const screenshot = await page.elementLocator(screen).screenshot({ base64: true, save: false })
  shown.src = `data:image/png;base64,${screenshot}`
  await shown.decode()
  const canvas = document.createElement('canvas')
  canvas.width = screen.clientWidth
  canvas.height = screen.clientHeight
  // The page under test may be shown smaller than it is.
  canvas.getContext('2d')?.drawImage(shown, 0, 0, canvas.width, canvas.height)
  // Samples the middle of each 10 × 10 square. Three scrollers of 80 with two margins of 20
  // between them are 280 high, hence 28 rows.
  const rowsOf = (picture: HTMLCanvasElement) =>
    Array.from({ length: 28 }, (_, row) =>
      Array.from({ length: 20 }, (_, column) =>
        colourAt(picture, column * 10 + 5, row * 10 + 5),
      ).join(' '),
    )
  expect(rowsOf(await drawScreen(screen, 1))).toEqual(rowsOf(canvas))
})

test('a note stands in place of a web page, which cannot be drawn', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  const frame = screen.appendChild(document.createElement('iframe'))
  // Without `allow-same-origin` the frame gets an origin of its own, so its `contentDocument` is
  // null here, as with another site.
  frame.sandbox.add('allow-scripts')
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve))
  frame.srcdoc = 'text'
  await loaded
  const picture = await drawScreen(screen, 1)
  const { data } = picture.getContext('2d')?.getImageData(0, 0, 300, 150) ?? { data: [] }
  // The note's text is #666, or 102 in each channel, while its ground is 238 and the page 255.
  expect(data.filter((value) => value < 130).length).toBeGreaterThan(100)
})

/** The colour in short form, such as "#f00". */
function colourAt(picture: HTMLCanvasElement, x: number, y: number): string {
  const { data } = picture.getContext('2d')?.getImageData(x, y, 1, 1) ?? { data: [] }
  // One hex digit for each channel: 255 / 17 is 15, or "f". Rounding absorbs small differences, as
  // 250 gives 14.7 and so "f" as well.
  return `#${Array.from(data.slice(0, 3), (part) => Math.round(part / 17).toString(16)).join('')}`
}
