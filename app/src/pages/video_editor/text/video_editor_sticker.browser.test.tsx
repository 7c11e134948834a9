import { Profiler, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { StickerEdit } from '#app/pages/video_editor/text/sticker_edits.ts'
import { createDefaultSubtitleAssetModel } from '#app/pages/video_editor/text/sticker_layout.ts'
import { VideoEditorSticker } from '#app/pages/video_editor/text/video_editor_sticker.tsx'
import { createTextSubtitleItem } from '#app/pages/video_editor/text/video_editor_sub_utils.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()

const areaSize = { width: 200, height: 400 }
const onRemove = vi.fn()
const stored: PMVideoSubtitleAssetModel[] = []
let store = () => {}

function Preview() {
  const [sticker, setSticker] = useState(() =>
    createDefaultSubtitleAssetModel({ item: createTextSubtitleItem() }),
  )
  const onEdit = (edit: StickerEdit) =>
    new Promise<void>((resolve) => {
      store = () => {
        stored.push(edit(sticker))
        setSticker(edit)
        resolve()
      }
    })
  return (
    <div style={{ position: 'relative', ...areaSize }}>
      <VideoEditorSticker
        sticker={sticker}
        areaSize={areaSize}
        onEdit={onEdit}
        onRemove={onRemove}
        onEditText={() => {}}
      />
    </div>
  )
}

test('a subtitle follows the fingers without a render, and stays there until it is stored', async () => {
  const rendered = vi.fn()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <Profiler id="sticker" onRender={rendered}>
      <Preview />
    </Profiler>,
  )
  const handle = page.getByRole('button', { name: '删除文字' })
  await expect.element(handle).toBeVisible()
  const place = () => handle.element().getBoundingClientRect()
  const before = place()
  rendered.mockClear()

  // The first ten pixels tell what the finger wants.
  await finger.down(50, 50)
  await finger.move(50, 70)
  await finger.move(90, 90)
  expect(place().x - before.x).toBeCloseTo(40, 0)
  expect(place().y - before.y).toBeCloseTo(30, 0)
  await finger.up()
  expect(place().x - before.x).toBeCloseTo(40, 0)
  expect(rendered).not.toHaveBeenCalled()
  store()
  await expect.poll(() => rendered.mock.calls.length).toBe(1)
  expect(place().x - before.x).toBeCloseTo(40, 0)
  expect(stored[0]?.offset?.dx).toBeCloseTo(0.7)

  const { x } = place()
  await finger.down(20, 200, 1)
  await finger.down(120, 200, 2)
  await finger.move(170, 200, 2)
  expect(place().x).toBeLessThan(x - 20)
  await finger.up(2)
  await finger.up(1)
  store()
  await expect.poll(() => stored.length).toBe(2)
  expect(stored[1]?.subtitleItem?.itemPartList[0]?.textStyle?.fontSize).toBeCloseTo(31.5, 0)
  await handle.click()
  expect(onRemove).toHaveBeenCalledOnce()
})
