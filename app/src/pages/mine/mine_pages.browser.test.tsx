/*
 * Tests the feedback and the industries page against a mocked HttpManager, so that each reply
 * comes exactly when a test wants it. A test queues an answer with nextAnswer, acts on the page,
 * and then releases the answer, which lets it look at the page while a request is under way. One
 * navigator is mounted for the whole file, and before each test the pages and the mock are set
 * back.
 */
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import FeedbackPage from '#app/pages/mine/feedback_page.tsx'
import PrefessionPreference from '#app/pages/mine/prefession_preference.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { HttpManager, type NetworkResponse } from '#packages/plumo_network/index.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const request = vi.spyOn(HttpManager.instance, 'request')

const reply = (resultCode: number, message: string, data: object | null = null) =>
  replyOf({ result: resultCode, error_msg: message, data })

/** Intercepts the next request. The returned function answers it. */
function nextAnswer() {
  let answer = (_response: NetworkResponse) => {}
  request.mockReturnValueOnce(
    new Promise((resolve) => {
      // A promise runs this function at once, so answer is already the real resolver when
      // nextAnswer returns it.
      answer = resolve
    }),
  )
  return answer
}

/**
 * The bodies of all requests since the mock was last cleared, in the order of sending.
 */
const sentBodies = () => request.mock.calls.map(([{ fields }]) => fields?.body)

unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
createRoot(document.body).render(
  <OverlayLayer>
    <NavigatorView navigator={appNavigator} />
  </OverlayLayer>,
)
beforeEach(() => {
  // No page meets this condition, so none that an earlier test opened stays in the way.
  appNavigator.popUntil(() => false)
  // Also drops queued answers that were not used, which the next test would otherwise receive.
  request.mockReset()
})

const open = (view: React.ReactNode) =>
  unawaited(appNavigator.push({ name: 'page', view, transition: 'none' }), 'a page')

test('feedback stays in the form until the server has accepted it', async () => {
  open(<FeedbackPage />)
  const field = page.getByRole('textbox')
  const button = page.getByRole('button', { name: '提交反馈' })
  await expect.element(field).toHaveFocus()
  await button.click()
  await expect.element(page.getByText('请输入内容')).toBeVisible()
  expect(request).not.toHaveBeenCalled()

  const refuse = nextAnswer()
  await field.fill(' 好用 ')
  await button.click()
  await expect.element(button).toBeDisabled()
  refuse(reply(500, '服务繁忙'))
  await expect.element(page.getByText('服务繁忙')).toBeVisible()
  await expect.element(field).toHaveValue(' 好用 ')

  // Answers before the request is made: the promise is already settled when the click takes it.
  // The mark says that the request may have arrived although its reply did not.
  nextAnswer()(Object.assign(replyOf(null), { isReplyLost: true }))
  await button.click()
  await expect.element(page.getByText('反馈可能已提交')).toBeVisible()

  nextAnswer()(reply(1, ''))
  await button.click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Refused, lost and accepted make three requests. The tap on the empty form sent none, and the
  // spaces around the text are kept.
  expect(sentBodies()).toEqual(Array(3).fill({ msg: ' 好用 ' }))
  await expect.element(page.getByText('首页')).toBeVisible()
})

test('choices of industries show at once, and are saved in their order', async () => {
  // The first load fails, which brings up the button to try again.
  nextAnswer()(reply(-1, '没有网络'))
  open(<PrefessionPreference />)
  // Status 1 is a chosen industry and 2 one that is not, as the pressed states below show.
  const industries = [
    { firstIndustryId: 1, firstIndustryName: '游戏', status: 1 },
    { firstIndustryId: 2, firstIndustryName: '电商', status: 2 },
  ]
  const load = nextAnswer()
  await page.getByRole('button', { name: '刷新' }).click()
  load(reply(1, '', { firstIndustryIds: industries }))

  const game = page.getByRole('button', { name: '游戏' })
  const shop = page.getByRole('button', { name: '电商' })
  await expect.element(game).toHaveAttribute('aria-pressed', 'true')
  await expect.element(shop).toHaveAttribute('aria-pressed', 'false')

  request.mockClear()
  // Three held answers for three quick taps. The button must change with each tap although no save
  // has been answered.
  const answers = [nextAnswer(), nextAnswer(), nextAnswer()]
  for (const expected of ['true', 'false', 'true']) {
    await shop.click()
    await expect.element(shop).toHaveAttribute('aria-pressed', expected)
  }
  // The second and third save wait for the one before, so that the server gets them in the order
  // of the taps.
  expect(request).toHaveBeenCalledTimes(1)
  answers[0]?.(reply(1, ''))
  answers[1]?.(reply(1, ''))
  await expect.poll(() => request.mock.calls.length).toBe(3)
  answers[2]?.(reply(0, '太多了'))
  await expect.element(page.getByText('太多了')).toBeVisible()
  // The refused save is taken back to the last accepted one, which had switched the industry off.
  await expect.element(shop).toHaveAttribute('aria-pressed', 'false')
  // Operate 1 chooses and 2 removes, so on, off, on is sent as 1, 2, 1.
  expect(sentBodies()).toEqual([1, 2, 1].map((operate) => ({ firstIndustryId: 2n, operate })))

  // A page that is opened again waits for the choices of the one before.
  request.mockClear()
  const save = nextAnswer()
  await shop.click()
  appNavigator.pop()
  // This answer is for the load of the second page. It is ready at once, yet the load may not be
  // sent while the save is open, so the count below stays at 1.
  nextAnswer()(reply(1, '', { firstIndustryIds: [{ ...industries[1], status: 1 }] }))
  open(<PrefessionPreference />)
  await expect.element(page.getByText('选择你关注的行业:')).toBeVisible()
  expect(request).toHaveBeenCalledTimes(1)
  save(reply(1, ''))
  await expect.element(shop).toHaveAttribute('aria-pressed', 'true')
})
