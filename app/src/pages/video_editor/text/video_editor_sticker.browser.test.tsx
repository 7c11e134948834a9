/*
 * Drives the sticker with simulated fingers in a real browser, on an area of 200 by 400 pixels.
 * The first test holds back the storing of an edit, to see what the sticker shows in the meantime.
 * The others hand in mocks and check which callback a gesture reaches and what the resulting edit
 * does.
 */
import { create } from '@bufbuild/protobuf'
import { Profiler, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import {
  type StickerEdit,
  withContent,
} from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { createDefaultSubtitleAssetModel } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import { createTextSubtitleItem } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { VideoEditorSticker } from '#app/pages/video_editor/text/video_editor_sticker.tsx'
import { startEngine } from '#host/testing/start_engine.ts'
import { changed } from '#proto/changed.ts'
import { PMOffsetSchema, type PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()

const areaSize = { width: 200, height: 400 }
const stored: PMVideoSubtitleAssetModel[] = []
/**
 * Set by each edit that Preview receives. A test calls it to store that edit at the moment of its
 * choice.
 */
let store = () => {}

function Preview() {
  const [sticker, setSticker] = useState(() =>
    createDefaultSubtitleAssetModel({ item: createTextSubtitleItem() }),
  )
  // The promise stays open until the test calls store(), like an edit that waits in a queue. Until
  // then the sticker has to hold its new place by itself.
  const onEdit = (edit: StickerEdit) =>
    new Promise<void>((resolve) => {
      store = () => {
        stored.push(edit(sticker))
        // An edit is a function from sticker to sticker, so React takes it as an updater and
        // applies it to the current state.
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
        onEditText={() => {}}
      />
    </div>
  )
}

// The handles are looked up by their labels, so a sticker left by an earlier test would be found
// as well.
afterEach(() => document.body.replaceChildren())

test('a subtitle follows the fingers without rendering, and stays until it is stored', async () => {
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
  // Forgets the renders of the mounting, so that the later counts cover the gesture and the
  // storing alone.
  rendered.mockClear()

  // A drag is recognised after the first ten pixels.
  await finger.down(50, 50)
  await finger.move(50, 70)
  await finger.move(90, 90)
  // The finger goes 40 pixels right and 40 down. The first ten, which went down, are spent on
  // recognising the drag, so 30 remain.
  expect(place().x - before.x).toBeCloseTo(40, 0)
  expect(place().y - before.y).toBeCloseTo(30, 0)
  await finger.up()
  expect(place().x - before.x).toBeCloseTo(40, 0)
  expect(rendered).not.toHaveBeenCalled()
  store()
  // Storing renders once, and the sticker must not jump when the stored offset replaces the
  // dragged one.
  await expect.poll(() => rendered.mock.calls.length).toBe(1)
  expect(place().x - before.x).toBeCloseTo(40, 0)
  // Offsets are fractions of the area: 0.5 + 40 / 200 = 0.7.
  expect(stored[0]?.offset?.dx).toBeCloseTo(0.7)

  const { x } = place()
  // A pinch: the distance between the two fingers grows from 100 to 150 pixels. The growing frame
  // carries the handle for removal to the left, although the point midway between the fingers
  // moves to the right.
  await finger.down(20, 200, 1)
  await finger.down(120, 200, 2)
  await finger.move(170, 200, 2)
  expect(place().x).toBeLessThan(x - 20)
  await finger.up(2)
  await finger.up(1)
  store()
  await expect.poll(() => stored.length).toBe(2)
  expect(stored[1]?.subtitleItem?.itemPartList[0]?.textStyle?.fontSize).toBeCloseTo(31.5, 0)
})

test('a subtitle that lies half outside of the video can be dragged by that half', async () => {
  // An offset of 1 puts the middle of the sticker on the right edge of the area.
  const offset = create(PMOffsetSchema, { dx: 1, dy: 0.5 })
  const item = createTextSubtitleItem()
  const sticker = changed(createDefaultSubtitleAssetModel({ item }), { offset })
  const onEdit = vi.fn<(edit: StickerEdit) => undefined>()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <div style={{ position: 'relative', ...areaSize }}>
      <VideoEditorSticker {...{ sticker, areaSize, onEdit }} onEditText={() => {}} />
    </div>,
  )
  const handle = page.getByRole('button', { name: '修改文字' })
  await expect.element(handle).toBeVisible()
  const { left, bottom } = handle.element().getBoundingClientRect()
  await finger.down(left - 20, bottom + 5)
  await finger.move(left - 120, bottom + 5)
  await finger.up()
  // Of the 100 pixels to the left, ten go into recognising the drag: 1 - 90 / 200 = 0.55. The mock
  // stores nothing, so the edit is applied here by hand.
  expect(onEdit.mock.lastCall?.[0](sticker).offset?.dx).toBeCloseTo(0.55)
})

test('a tap on a short text does not hit the handles beside it', async () => {
  const item = createTextSubtitleItem()
  const sticker = withContent('新品')(createDefaultSubtitleAssetModel({ item }))
  const [onTap, onRemove, onEditText] = [vi.fn(), vi.fn(), vi.fn()]
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  root.render(
    <div style={{ position: 'relative', ...areaSize }}>
      <VideoEditorSticker {...{ sticker, areaSize, onTap, onRemove, onEditText }} />
    </div>,
  )
  const handle = page.getByRole('button', { name: '删除文字' })
  await expect.element(handle).toBeVisible()
  const area = handle.element().closest('div')?.parentElement?.getBoundingClientRect()
  const [x, y] = [(area?.x ?? 0) + areaSize.width / 2, (area?.y ?? 0) + areaSize.height / 2]
  // Nine points around the middle. Each tap is awaited before the next, so that it is counted on
  // its own.
  for (const dy of [-8, 0, 8]) {
    for (const dx of [-14, 0, 14]) {
      await finger.broadTap(x + dx, y + dy)
      await expect.poll(() => onTap.mock.calls.length).toBe(1)
      onTap.mockClear()
    }
  }
  expect(onRemove).not.toHaveBeenCalled()
  expect(onEditText).not.toHaveBeenCalled()
  // The same broad tap on the handle itself does remove, which shows that the silence above was
  // not due to handles that never react.
  const { x: left, y: top } = handle.element().getBoundingClientRect()
  await finger.broadTap(left + 10, top + 10)
  await expect.poll(() => onRemove.mock.calls.length).toBe(1)
})
