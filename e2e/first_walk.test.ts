import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { followEventLog } from './event_log.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem

beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('a new user agrees, logs in, and finds everything again', async () => {
  const expectRecords = followEventLog(system.dataFolder)
  const start = 'HOME-1 HOME-2 plumo'

  // Nobody gets past the notice with the back key.
  let app = await system.openApp(phoneSize)
  await see(app, '温馨提示')
  await app.goBack()
  await tap(app, '重新打开')
  await tap(app, '同意')
  const tabs = app.getByRole('navigation').getByRole('button')
  await expect.poll(() => tabs.allInnerTexts()).toEqual(['首页', '灵感', '创作', '数据', '我的'])
  // The refusal has deleted the records of the start.
  await expectRecords('HOME-2')

  await tap(app, '数据')
  await see(app, '账号登录')
  await expectRecords('HOME_HEADER_NAV DATA_ANYLYSE-1 DATA_ANYLYSE-2')

  // This number has to pass a captcha for the text message, and another one for the login.
  await type(app, '邮箱或手机号', '13800000003')
  await tap(app, '验证码登录')
  await tap(app, '获取验证码')
  await passCaptcha(app)
  await see(app, '验证码发送成功')
  await type(app, '验证码', '246810')
  await agree(app)
  await tap(app, '登录')
  await passCaptcha(app)
  await expectRecords(
    'caught_error_event LOGIN_TYPE caught_error_event LOGIN_TYPE HOME-2 DATA_ANYLYSE-2',
  )

  await tap(app, '我的')
  await see(app, '周一帆')
  await expectRecords('HOME_HEADER_NAV DUDU_CREATIVE_MY-1 DUDU_CREATIVE_MY-2')
  const backAtTheTabs = 'HOME-2 DATA_ANYLYSE-2 DUDU_CREATIVE_MY-2'

  await openIndustries(app)
  await tap(app, '游戏')
  await tap(app, '旅游')
  await tap(app, '返回')
  await expectRecords(backAtTheTabs)

  await tap(app, '意见反馈')
  await type(app, '反馈意见', '很好用，谢谢！')
  await tap(app, '提交反馈')
  await see(app, '提交成功')
  await expectRecords(backAtTheTabs)

  await system.restart()
  app = await system.openApp(phoneSize)
  await tap(app, '我的')
  await see(app, '周一帆')
  await expectRecords(`${start} HOME_HEADER_NAV DUDU_CREATIVE_MY-1 DUDU_CREATIVE_MY-2`)
  await openIndustries(app)
  const chosen = app.getByRole('button', { pressed: true })
  await expect.poll(() => chosen.allInnerTexts()).toEqual(['游戏', '旅游'])
  await tap(app, '返回')
  await expectRecords('HOME-2 DUDU_CREATIVE_MY-2')

  // A hasty second tap does no harm.
  await seen(app, '周一帆').click()
  await app.getByRole('button', { name: '退出登录' }).dblclick()
  await see(app, '未登录')
  await expectRecords('HOME-2 DUDU_CREATIVE_MY-2')

  // Two users share this number.
  await tap(app, '数据')
  await type(app, '邮箱或手机号', '13800000002')
  await type(app, '密码', 'plumo-2')
  await agree(app)
  await tap(app, '登录')
  await tap(app, '听海民宿')
  await expectRecords(
    'HOME_HEADER_NAV DATA_ANYLYSE-1 DATA_ANYLYSE-2 LOGIN_TYPE HOME-2 DUDU_CREATIVE_MY-2 DATA_ANYLYSE-2',
  )
  await tap(app, '我的')
  await see(app, '听海民宿')
  await expectRecords('HOME_HEADER_NAV DUDU_CREATIVE_MY-3')
})

/** Some texts stand in several places, such as the name of the user on each film. */
const seen = (app: Page, text: string) =>
  app.getByText(text, { exact: true }).filter({ visible: true }).first()

const see = (app: Page, text: string) => seen(app, text).waitFor()

const tap = (app: Page, name: string) => app.getByRole('button', { name, exact: true }).click()

const type = (app: Page, field: string, text: string) =>
  app.getByRole('textbox', { name: field, exact: true }).fill(text)

const agree = (app: Page) => app.getByRole('checkbox', { name: '已阅读并同意' }).check()

const passCaptcha = (app: Page) => app.frameLocator('iframe').getByRole('slider').fill('100')

/** The panel of films lies over the end of its row and passes the tap on. */
const openIndustries = (app: Page) => app.getByText('去设置').click({ force: true })
