import type { Page } from 'playwright'

/** Picks the first photo of the album for a new film, which the editor then opens. */
export async function beginFilm(page: Page): Promise<void> {
  await page.getByRole('navigation').getByText('创作').click()
  await page.getByRole('button', { name: '编辑', exact: true }).click()
  await page.getByRole('button', { name: /^照片/ }).first().click()
  await page.getByRole('button', { name: '移除素材 1' }).waitFor()
  await page.getByRole('button', { name: '完成', exact: true }).click()
}
