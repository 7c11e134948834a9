/*
 * Checks in a browser that the loading dialog lasts as long as the work it covers. Both tests
 * share one mounted overlay layer, so each waits for the progress bar to leave the document.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { OverlayLayer, overlays } from '#toolkit/overlays.tsx'

const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0'
beforeAll(() => flushSync(() => createRoot(frame).render(<OverlayLayer>{null}</OverlayLayer>)))

const loading = page.getByRole('progressbar')

test('the loading dialog closes with its work, but not the pages that were opened', async () => {
  let finish = (_answer: string) => {}
  const work = new Promise<string>((resolve) => {
    finish = resolve
  })
  const result = underLoadingDialog(async () => {
    const answer = await work
    // Opens on top of the loading dialog while that is still there. Closing the loading dialog
    // must leave this one usable, which the click at the end shows.
    showAlertDialog({ title: '照片', rightTitle: '我知道了' })
    return answer
  })
  await expect.element(loading).toBeVisible()
  // Back counts as handled although the dialog's `onBack` does nothing, so the dialog must still
  // be there and not inert.
  expect(overlays.back()).toBe(true)
  expect(loading.element().closest('[inert]')).toBe(null)
  finish('done')
  expect(await result).toBe('done')
  await expect.element(loading).not.toBeInTheDocument()
  await page.getByRole('button', { name: '我知道了' }).click()
})

test('the loading dialog closes and shows a failure of the work', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  // Throws at once instead of returning a rejected promise; `work()` is called inside the `try`,
  // so both end alike.
  const fail = () => {
    throw new Error('no token')
  }
  expect(await underLoadingDialog(fail, '导出出现错误，请重试')).toBe(undefined)
  await expect.element(page.getByText('导出出现错误，请重试')).toBeVisible()
  await expect.element(loading).not.toBeInTheDocument()
})
