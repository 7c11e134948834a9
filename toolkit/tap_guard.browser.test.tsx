/*
 * Sends touches and mouse clicks at buttons and checks which of them reach a click handler. Each
 * click that gets through adds the button's name to the shared list `tapped`, which the tests
 * compare or count. That list and the root are new for every test, but the guard's memory of the
 * last tap belongs to its module and outlives a test, so the place and time of earlier taps
 * matter.
 */
import { type ReactNode, useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { finger } from '#toolkit/testing/hand.ts'

let root: ReturnType<typeof createRoot>
let tapped: string[]

beforeEach(() => {
  tapped = []
  document.body.style.margin = '0'
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
afterEach(() => root.unmount())

interface ThingProps {
  name: string
  onTap?: () => void
  children?: ReactNode
}

const Thing = ({ name, onTap, children = name }: ThingProps) => (
  <button
    type="button"
    aria-label={name}
    style={{ width: 200, height: 100 }}
    onClick={() => {
      tapped.push(name)
      onTap?.()
    }}
  >
    {children}
  </button>
)

/** Each changes with a tap. */
const things: Record<string, (taps: number, onTap: () => void) => ReactNode> = {
  'a counter': (taps, onTap) => <Thing name={`${taps} likes`} onTap={onTap} />,
  'a button with another picture': (taps, onTap) => (
    <Thing name={taps ? 'pause' : 'play'} onTap={onTap}>
      <svg aria-hidden="true" />
    </Thing>
  ),
  'a button with another meaning': (taps, onTap) => (
    <Thing name={taps ? 'done' : 'export'} onTap={onTap} />
  ),
  'the next entry of a list': (taps, onTap) => (
    <div>
      <Thing name="remove" onTap={onTap}>
        <svg aria-hidden="true" />
      </Thing>
      {taps ? 'second' : 'first'}
    </div>
  ),
  'what lies below': (taps, onTap) =>
    taps ? <Thing key="below" name="below" /> : <Thing key="panel" name="panel" onTap={onTap} />,
}

function Changing({ what }: { what: string }) {
  const [taps, setTaps] = useState(0)
  return things[what]?.(taps, () => setTaps(taps + 1))
}

// Two taps count where element and letters stay the same: "0 likes" and "1 likes" both leave
// "likes", and a picture has no text to compare. "export" turning into "done", or "first" into
// "second" beside the button, makes the second tap stray.
test.each([
  { what: 'a counter', taps: 2 },
  { what: 'a button with another picture', taps: 2 },
  { what: 'a button with another meaning', taps: 1 },
  { what: 'the next entry of a list', taps: 1 },
  { what: 'what lies below', taps: 1 },
])('a double tap hits $what: $taps', async ({ what, taps }) => {
  flushSync(() => root.render(<Changing what={what} />))
  await finger.doubleTap(50, 50)
  await expect.poll(() => tapped).toHaveLength(taps)
  const button = page.getByRole('button')
  tapped = []
  // Counts although the button may have changed, since `finger.tap` first waits 450 ms, longer
  // than the rest of 350 ms.
  await finger.tap(50, 50)
  expect(tapped).toHaveLength(1)

  // The new key mounts a fresh component, whose taps start at 0 again.
  flushSync(() => root.render(<Changing key="again" what={what} />))
  tapped = []
  await button.dblClick()
  expect(tapped).toHaveLength(taps)
  // Single clicks of a script count, however quickly they come.
  flushSync(() => root.render(<Changing key="by script" what={what} />))
  tapped = []
  await button.click()
  await button.click()
  expect(tapped).toHaveLength(2)
})

test('what has just appeared takes clicks, but no finger until a while after it was drawn', async () => {
  flushSync(() => root.render(<Thing name="new" />))
  const button = page.getByRole('button')
  ignoreTaps(button.element())
  await button.click()
  expect(tapped).toEqual(['new'])

  ignoreTaps(button.element())
  requestAnimationFrame(() => {
    const end = performance.now() + 500
    while (performance.now() < end);
  })
  // Requested after the blocking callback, so it resolves when the 500 ms are over. A rest counted
  // from the call would have ended by now.
  await new Promise(requestAnimationFrame)
  // Not `finger.tap`, whose wait would outlast the rest.
  await finger.down(50, 50)
  await finger.up()
  expect(tapped).toEqual(['new'])
  await finger.tap(50, 50)
  expect(tapped).toEqual(['new', 'new'])
})

test.each([
  { what: 'slides below the finger', stays: true, taps: 0 },
  { what: 'takes the place of what was pressed', stays: false, taps: 1 },
])('what $what before it is lifted is tapped: $taps', async ({ stays, taps }) => {
  const show = (...names: string[]) =>
    flushSync(() => root.render(names.map((name) => <Thing key={name} name={name} />)))
  // Too narrow for two buttons of 200 pixels side by side, so "import" pushes "photo" down.
  document.body.style.width = '200px'
  show('photo')
  // Away from the former test's taps, which would make this the second of a double tap.
  await finger.down(180, 50)
  show('import', ...(stays ? ['photo'] : []))
  await finger.up()
  await page.getByRole('button').first().click()
  // The mouse click adds one "import" in both cases.
  expect(tapped).toEqual(Array(taps + 1).fill('import'))
})

// `controlAt` finds no control for a label, so `hasSlidAway` lets the click pass.
test('a finger on the label of a checkbox checks it', async () => {
  flushSync(() =>
    root.render(
      <label style={{ display: 'block', height: 100 }}>
        agree <input type="checkbox" />
      </label>,
    ),
  )
  await finger.tap(10, 10)
  await expect.element(page.getByRole('checkbox')).toBeChecked()
})
