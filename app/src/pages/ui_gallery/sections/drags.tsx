/*
 * Shows a list that can be reordered, a custom scrollbar and an element moved by pan and pinch.
 * The order of the clips is React state, because it decides what is rendered. Sticker instead
 * keeps its position in refs and writes the transform straight to the element, so moving it causes
 * no render.
 */
import { useRef, useState } from 'react'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/drags.module.css'
import { CustomCupertinoScrollbar } from '#app/widgets/custom_scroll_bar.tsx'
import { ToviReorderableListView } from '#app/widgets/tovi_reorderable_list.tsx'
import { useGestures } from '#toolkit/gestures.ts'

/**
 * The texts are unique and serve as React keys. Their prefix is three characters long, which is
 * what the clips cut off: '行业 12' is shown as '12'.
 */
const rows = Array.from({ length: 30 }, (_, index) => `行业 ${index + 1}`)

export default function Drags() {
  const [clips, setClips] = useState(() => rows.slice(0, 12))
  // `to` counts positions in the list before the removal, so a target behind the source moves down
  // by one. In [a, b, c, d, e], 1 to 4 removes b and inserts it at 3, giving [a, c, d, b, e]; 3 to
  // 1 needs no shift and gives [a, d, b, c, e]. toSpliced copies, so the state array is not
  // changed in place.
  const reorder = (from: number, to: number) => {
    const others = clips.toSpliced(from, 1)
    setClips(others.toSpliced(to > from ? to - 1 : to, 0, clips[from] ?? ''))
  }
  return (
    <>
      <Example title="ToviReorderableListView" colorStyle="Black" isWide>
        <ToviReorderableListView className={styles.clips} onReorder={reorder}>
          {clips.map((clip) => (
            <div key={clip} className={styles.clip}>
              {clip.slice(3)}
            </div>
          ))}
        </ToviReorderableListView>
      </Example>
      <Example title="CustomCupertinoScrollbar">
        <div className={styles.list}>
          <CustomCupertinoScrollbar>
            {rows.map((row) => (
              <div key={row}>{row}</div>
            ))}
          </CustomCupertinoScrollbar>
        </div>
      </Example>
      <Example title="useGestures: pan and pinch" colorStyle="Black" isWide>
        <Sticker />
      </Example>
    </>
  )
}

function Sticker() {
  const sticker = useRef<HTMLDivElement>(null)
  const shown = useRef({ x: 0, y: 0, scale: 1 })
  const start = useRef(1)
  // Merges just the given fields, so a pan keeps the scale and a pinch keeps the position. As
  // translate comes before scale, x and y stay in unscaled pixels.
  const show = (change: Partial<typeof shown.current>) => {
    Object.assign(shown.current, change)
    const { x, y, scale } = shown.current
    if (sticker.current)
      sticker.current.style.transform = `translate(${x}px, ${y}px) scale(${scale})`
  }
  const area = useGestures({
    pan: {
      // dx and dy are added to the running position, so each must be the step since the last move,
      // not the distance from the start.
      onMove: ({ dx, dy }) => show({ x: shown.current.x + dx, y: shown.current.y + dy }),
    },
    pinch: {
      onStart: () => {
        // The gesture's scale is relative to its start. A pinch that begins at 2 and reaches 1.5
        // shows 3; without this line it would build on an outdated scale and the sticker would
        // jump.
        start.current = shown.current.scale
      },
      onMove: ({ scale }) => show({ scale: start.current * scale }),
    },
  })
  return (
    <div ref={area} className={styles.area}>
      <div ref={sticker}>贴纸</div>
    </div>
  )
}
