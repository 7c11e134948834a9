/** Takes the picture at the top of README: four pages of the running app, side by side. */

import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright'
import sharp from 'sharp'
import { logIn } from '../../e2e/log_in.ts'
import { deskSize, startSystem } from '../../e2e/system.ts'
import { openFigures, openFilm, openLesson, openTemplate } from './pages.ts'

const file = fileURLToPath(new URL('portrait.webp', import.meta.url))
/** That of the page on which the phone lies. */
const background = '#eceef3'
const margin = 32

const system = await startSystem()
try {
  const start = await openApp()
  await start.getByRole('button', { name: '同意', exact: true }).click()
  await logIn(start)
  await start.locator('[data-index="0"]').waitFor()
  await start.close()

  const phones: Buffer[] = []
  for (const open of [openFilm, openTemplate, openFigures, openLesson]) {
    const page = await openApp()
    await open(page)
    phones.push(await photograph(page))
    await page.close()
  }
  await sharp(phones, { join: { across: phones.length, shim: margin, background } })
    .extend({ top: margin, bottom: margin, left: margin, right: margin, background })
    .webp({ quality: 85 })
    .toFile(file)
  console.log(`The picture lies in ${file}`)
} finally {
  await system.stop()
}

async function openApp(): Promise<Page> {
  const page = await system.openApp(deskSize)
  page.setDefaultTimeout(120_000)
  // All phones show the same time.
  await page.addInitScript(() => {
    Date.prototype.toLocaleTimeString = () => '10:00'
  })
  await page.reload()
  return page
}

/** Waits until nothing moves: then all has been loaded. */
async function photograph(page: Page): Promise<Buffer> {
  await page.addStyleTag({ content: '#phone { box-shadow: none }' })
  const phone = page.locator('#phone')
  let picture = await phone.screenshot()
  for (let shots = 0, same = 0; same < 6; shots++) {
    if (shots === 100) throw new Error('something on the page never stops moving')
    await page.waitForTimeout(500)
    const next = await phone.screenshot()
    same = next.equals(picture) ? same + 1 : 0
    picture = next
  }
  return picture
}
