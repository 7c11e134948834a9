/*
 * Opens alerts and sheets in a real browser and checks what they show, how they close and which
 * callbacks run. One overlay layer stays mounted for the whole run, so a test must end with
 * nothing open, or the next one would meet its leftovers. Callbacks made by `tell` write to
 * `told`, which starts empty in each test, and the text of `frame` shows what is open.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import {
  showAlertDialog,
  showBottomDialog,
} from '#app/components/standard/standard_dialog_widget.tsx'
import { OverlayLayer, overlays } from '#toolkit/overlays.tsx'
import { finger } from '#toolkit/testing/hand.ts'
import { textBox } from '#toolkit/testing/text_box.ts'

const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0'
const root = createRoot(frame)
beforeAll(() => flushSync(() => root.render(<OverlayLayer>{null}</OverlayLayer>)))
afterAll(() => root.unmount())

let told: string[] = []
beforeEach(() => {
  told = []
})
/**
 * Joining turns a missing index into an empty string, whose space `trim` removes: `tell('tap')(2)`
 * notes 'tap 2', `tell('deleted')()` just 'deleted'.
 */
const tell = (what: string) => (index?: number) => {
  told.push([what, index].join(' ').trim())
}
const button = (name: string) => page.getByRole('button', { name, exact: true })
const isGone = () => expect.poll(() => frame.textContent).toBe('')

test('a sheet closes before its callbacks run, even if an action opens another one', async () => {
  showBottomDialog({
    title: '更多',
    // Equal texts are two actions.
    actionTitles: ['下载', '删除', '删除'],
    actionTap: (index) => {
      tell('tap')(index)
      showAlertDialog({ title: '确定要删除吗', rightTitle: '确定', rightAction: tell('deleted') })
    },
    dismissCallBack: tell('dismiss'),
  })
  await button('删除').nth(1).click()
  expect(told).toEqual(['tap 2', 'dismiss 2'])
  // The alert has no left button, so its title and 确定 are the whole text once the sheet has gone.
  await expect.poll(() => frame.textContent).toBe('确定要删除吗确定')
  await button('确定').click()
  expect(told.at(-1)).toBe('deleted')
  await isGone()
})

test.each([
  ['cancel', () => button('取消').click(), ['tap -1']],
  ['a tap beside it', () => finger.tap(195, 100), []],
  ['the back key', async () => overlays.back(), []],
])('%s closes a sheet', async (_, leave, expected) => {
  const actionTitles = ['删除']
  showBottomDialog({ actionTitles, actionTap: tell('tap'), dismissCallBack: tell('dismiss') })
  // A tap and the back key do not wait for an element, so the sheet must be there first.
  await expect.element(button('删除')).toBeVisible()
  await leave()
  await isGone()
  expect(told).toEqual(expected)
})

test('an alert waits for one of its buttons', async () => {
  const alert = {
    title: '登录遇到问题',
    content: '尝试验证码登录\n'.repeat(20),
    rightTitle: '登录',
    rightAction: tell('right'),
    leftTitle: '取消',
  }
  flushSync(() => showAlertDialog(alert))
  const dialog = page.getByRole('alertdialog', { name: '登录遇到问题' })
  expect(dialog.element().clientWidth).toBe(280)
  expect(dialog.element().clientHeight).toBeLessThan(330)
  await finger.tap(195, 60)
  // Leaves time for the tap to close the alert, in which case the click on 取消 would find no
  // button.
  await new Promise((resolve) => setTimeout(resolve, 300))
  await button('取消').click()
  await isGone()
  expect(told).toEqual([])
})

test('a button is as high as its title, which may be long or large', async () => {
  const [leftTitle, rightTitle] = ['取消', '改用手机短信的验证码登录']
  showAlertDialog({ title: '登录遇到问题', leftTitle, rightTitle })
  await expect.element(button(rightTitle)).toBeVisible()
  const { height } = button(rightTitle).element().getBoundingClientRect()
  expect(height).toBeGreaterThanOrEqual(textBox(button(rightTitle).element()).height)
  // `clientHeight` is a whole number, hence the rounding. The button with the short title must be
  // as high as the one with the long title.
  expect(button(leftTitle).element().clientHeight).toBe(Math.round(height))
  await button(leftTitle).click()
  await isGone()
})
