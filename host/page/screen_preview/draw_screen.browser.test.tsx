import { expect, test } from 'vitest'
import { drawScreen } from '#host/page/screen_preview/draw_screen.ts'

test('an icon that begins empty is drawn as it ends', async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  const icon = screen.appendChild(new Image(24, 24))
  const animation = await (await fetch('/assets/images/tab_inspiration_icon.gif')).blob()
  icon.src = URL.createObjectURL(animation)
  await icon.decode()

  const picture = await drawScreen(screen, 1)
  const { data } = picture.getContext('2d')?.getImageData(0, 0, 24, 24) ?? { data: [] }
  expect(data.some((value) => value < 100)).toBe(true)
})
