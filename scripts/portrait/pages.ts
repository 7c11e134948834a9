/** Opens the pages of the picture, each from the start of the app. */

import type { Page } from 'playwright'

/** The editor with a film of three clips, a subtitle and music. */
export async function openFilm(page: Page): Promise<void> {
  const { button, tap } = handsOn(page)
  await showTab(page, '创作')
  await tap('编辑')
  await page.getByText('9:16', { exact: true }).click()
  for (const [index, clip] of [/^视频 00:08/, /^视频 00:10/, /^视频 00:05/].entries()) {
    await tap(clip)
    await button(`移除素材 ${index + 1}`).waitFor()
  }
  await tap('完成')

  await tap('文字')
  await tap('添加字幕')
  await page.getByRole('textbox', { name: '字幕内容' }).fill('住进雪山小屋')
  await tap('确定')
  // Into the sky, above the hut.
  const { x = 0, y = 0 } = (await button('删除文字').boundingBox()) ?? {}
  await page.mouse.move(x + 60, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + 60, y - 100, { steps: 10 })
  await page.mouse.up()
  await tap('返回')

  await tap('点击添加音乐')
  await tap(/安静/)
  const song = page.locator('[data-index]').filter({ has: button(/^湖面/) })
  await song.getByRole('button', { name: '使用' }).click()
  await page.getByText('音乐库').waitFor({ state: 'detached' })

  // The timeline shows more than one clip.
  await button('湖面').hover({ position: { x: 20, y: 20 } })
  await page.keyboard.down('Control')
  for (let turn = 0; turn < 4; turn++) await page.mouse.wheel(0, 300)
  await page.keyboard.up('Control')
  await tap('剪辑')
  await tap('变速')
}

/** A template that is filled with photos of the user. */
export async function openTemplate(page: Page): Promise<void> {
  const { button, tap } = handsOn(page)
  await showTab(page, '创作')
  await tap(/新品三连拍/)
  await tap('分享微信好友，免费解锁使用')
  await tap('分享')
  await tap('使用模板')
  for (const photo of [1, 2, 3]) {
    await tap(new RegExp(`^照片 ${photo}$`))
    await button(`移除素材 ${photo}`).waitFor()
  }
  await tap('导入')
  await tap('暂停')
  await tap(/素材 2$/)
}

/** How a material performs. */
export async function openFigures(page: Page): Promise<void> {
  await showTab(page, '数据')
  await page.locator('[data-index="0"]').getByText('素材ID').click()
  await page.getByText('素材详情').waitFor()
}

/** A lesson of a course, with all lines of its first slide. */
export async function openLesson(page: Page): Promise<void> {
  const { tap } = handsOn(page)
  await showTab(page, '首页')
  await tap('创意学院')
  const college = page.getByRole('tabpanel', { name: '学院课程' })
  await college.getByRole('button', { name: /^十二课学会拍广告/ }).click()
  const seekBar = page.getByRole('slider')
  while (Number(await seekBar.getAttribute('aria-valuenow')) < 10) await page.waitForTimeout(200)
  await tap('暂停')
}

const showTab = (page: Page, name: string) => page.getByRole('navigation').getByText(name).click()

function handsOn(page: Page) {
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
  return { button, tap: (name: string | RegExp) => button(name).click() }
}
