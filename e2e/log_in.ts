import type { Page } from 'playwright'

/** Logs in with the account that may do everything. The privacy notice must be agreed to before. */
export async function logIn(page: Page): Promise<void> {
  await page.getByRole('navigation').getByText('数据').click()
  await page.getByRole('textbox', { name: '邮箱或手机号' }).fill('13800000001')
  await page.getByRole('textbox', { name: '密码', exact: true }).fill('plumo-1')
  await page.getByRole('checkbox', { name: '已阅读并同意' }).check()
  await page.getByRole('button', { name: '登录', exact: true }).click()
}
