/** A feed of 5,000 cards that can be pulled at its beginning. `bench/lists.ts` moves it. */

import { createRoot } from 'react-dom/client'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

/**
 * Heights run from 180 to 339 and repeat only after 160 cards, so neighbours differ: card 1 has
 * 217, card 5 has 205.
 */
const videos = Array.from({ length: 5000 }, (_, number) => ({
  number,
  height: 180 + ((number * 37) % 160),
}))

const counts = { renders: 0, frames: 0, mostElements: 0 }
Object.assign(window, { counts })

/**
 * Runs once a frame and asks for the next itself, without an end. It counts the elements of the
 * whole document, not just those of the list.
 */
function countFrame() {
  counts.frames++
  counts.mostElements = Math.max(counts.mostElements, document.querySelectorAll('*').length)
  requestAnimationFrame(countFrame)
}
requestAnimationFrame(countFrame)

/**
 * Counted in the body of the component, so a render is noticed even if it changes nothing in the
 * document. Cards add to the same counter.
 */
function Feed() {
  const area = useRefresh()
  counts.renders++
  return (
    <div ref={area.attach}>
      <QClassicalHeader area={area} onRefresh={() => {}} />
      <WindowedList items={videos} columns={2} columnGap={5}>
        {drawCard}
      </WindowedList>
    </div>
  )
}

function drawCard({ number, height }: (typeof videos)[number]) {
  counts.renders++
  return (
    <figure style={{ margin: 0 }}>
      <div style={{ height, borderRadius: 6, background: `hsl(${number % 360} 40% 80%)` }} />
      <figcaption>Video {number}</figcaption>
      <small>{number * 7} likes</small>
    </figure>
  )
}

createRoot(document.getElementById('list') as HTMLElement).render(<Feed />)
