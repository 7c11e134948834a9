/*
 * Drives a real navigator and a simulated app state, and compares the lines that the pages write
 * into one shared list. It is a single long scenario: each step starts from the stack of pages
 * that the one before has left, so steps cannot be moved or removed alone.
 */
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { pageNavigatorObserver, usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import { appLifecycleEventsChannel } from '#platform/app_lifecycle.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { Navigator, type Route } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer, overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const told: string[] = []

function Page({ name }: { name: string }) {
  usePageLifecycle({
    onResume: (reason) => told.push(`${name} resumes: ${reason}`),
    onPause: (reason) => told.push(`${name} pauses: ${reason}`),
    onStop: () => told.push(`${name} stops`),
  })
  return <p>{name}</p>
}

const navigator = new Navigator([pageNavigatorObserver])
const settings = (name: string) => ({ name, view: <Page name={name} /> })
const open = (name: string) => unawaited(navigator.push(settings(name)), name)

const [app, host] = linkPair()
connectHost(app)
const calls = new MethodChannel(appLifecycleEventsChannel, host)
/**
 * Both states count as a pause, but a page drops a repeated one, so a single line is expected.
 */
const sendAway = async () => {
  await calls.invokeMethod('state', 'inactive')
  await calls.invokeMethod('state', 'paused')
}
const bringBack = () => calls.invokeMethod('state', 'resumed')

/** Waits until the newly opened pages have been told, too. */
async function expectTold(...lines: string[]) {
  await expect.poll(() => told).toEqual(lines)
  // Emptied in place, because the pages keep writing to this same array.
  told.length = 0
}

test('a page hears when it is covered, uncovered and closed', async () => {
  createRoot(document.body).render(
    <OverlayLayer>
      <NavigatorView navigator={navigator} />
    </OverlayLayer>,
  )
  open('A')
  await expectTold('A resumes: didPush')
  open('B')
  await expectTold('A pauses: didPushNext', 'B resumes: didPush')
  navigator.pop()
  await expectTold('A resumes: didPopNext', 'B stops')

  // Neither a dialog nor a popup changes anything; a page opened from one does.
  const dialog = overlays.open(<p>dialog</p>, { barrier: 'black' })
  unawaited(navigator.push({ name: 'popup', view: <p>popup</p>, kind: 'popup' }), 'popup')
  const popup = navigator.top as Route
  // The popup never joined the list of pages, so the page that C covers is A.
  open('C')
  dialog.close()
  await expectTold('A pauses: didPushNext', 'C resumes: didPush')
  navigator.close(popup)
  // D covers C before C is taken out, so C is no longer on top and the page below does not resume
  // in between.
  unawaited(navigator.replace(settings('D')), 'D')
  await expectTold('C pauses: didPushNext', 'D resumes: didPush')

  await sendAway()
  await expectTold('D pauses: appPause')
  await bringBack()
  await expectTold('D resumes: appResume')

  // Changes while the app is hidden are reported when it is back.
  await sendAway()
  // A is on top again but is not told, since the app is hidden.
  navigator.pop()
  await expectTold('D pauses: appPause', 'D stops')
  // E first appears while the app is away, so its first report is a pause. A is already paused and
  // adds no line.
  open('E')
  await expectTold('E pauses: appPause')
  await bringBack()
  await expectTold('E resumes: appResume')
  navigator.pop()
  await expectTold('A resumes: didPopNext', 'E stops')
})
