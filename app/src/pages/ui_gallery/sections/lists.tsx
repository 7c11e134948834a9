/*
 * Shows lists that load in steps: two PMPageWidgets fed by data sources, a waterfall in two
 * columns and a strip. A data source returns each page with a cursor for the next one, while the
 * waterfall keeps a count and shows a longer slice of a fixed array. Both wait for the same short
 * delay first; the strip loads nothing and answers with a toast.
 */
import { useState } from 'react'
import { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import { PMPageWidget } from '#app/components/standard/standard_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/lists.module.css'
import { serverFault } from '#app/service/network/server_call.ts'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

interface Numbered {
  number: number
}

const rest = () => new Promise((resolve) => setTimeout(resolve, 800))

/**
 * Supplies consecutive numbers in pages of ten. With failsFrom at 10 the page from 0 succeeds and
 * the next one fails; the default, infinity, is never reached.
 */
class Numbers extends PMListDataSource<Numbered> {
  constructor(private readonly failsFrom = Number.POSITIVE_INFINITY) {
    super()
  }

  /**
   * The cursor is the page's first number as text; Number turns an empty one into 0 as well. Pages
   * begin at 0, 10, 20, 30 and 40, and the last reports hasMore as false, so the list ends at 49.
   * A failure is returned, not thrown.
   */
  protected override async loadData(_: boolean, cursor: string) {
    await rest()
    const from = Number(cursor)
    if (from >= this.failsFrom) return { failure: serverFault }
    const data = Array.from({ length: 10 }, (_, index) => ({ number: from + index }))
    return { data: { data, hasMore: from < 40, cursor: String(from + 10) } }
  }
}

/**
 * Heights run from 80 to 169 and depend on the number alone, so a card that is removed and built
 * again keeps its size. Number 3 gives 111 % 90 = 21 and so a height of 101.
 */
const Card = ({ number }: Numbered) => (
  <div className={styles.card} style={{ height: 80 + ((number * 37) % 90) }}>
    {number}
  </div>
)

const numbers = Array.from({ length: 5000 }, (_, number) => ({ number }))

/**
 * The count is all that changes: a refresh sets it back to 20 and a load adds 20. noMore turns
 * true at 5000, when the slice covers the whole array.
 */
function Waterfall() {
  const area = useRefresh()
  const [count, setCount] = useState(20)
  return (
    <div className={styles.waterfall}>
      <div ref={area.attach}>
        <QClassicalHeader area={area} onRefresh={() => rest().then(() => setCount(20))} />
        <WindowedList items={numbers.slice(0, count)} columns={2} columnGap={5} rowGap={5}>
          {Card}
        </WindowedList>
        <QClassicalFooter
          area={area}
          noMore={count >= numbers.length}
          onLoad={() => rest().then(() => setCount(count + 20))}
        />
      </div>
    </div>
  )
}

/**
 * Passes 'x' to useRefresh, where the waterfall keeps the default. noMore is fixed at false, so
 * the footer is never told that the end is reached.
 */
function Strip() {
  const area = useRefresh('x')
  return (
    <div className={styles.strip}>
      <div ref={area.attach}>
        {[0, 1, 2, 3].map((number) => (
          <div key={number} className={styles.card}>
            {number}
          </div>
        ))}
        <QClassicalFooter
          area={area}
          noMore={false}
          onLoad={() => showQToast('更多')}
          enableInfiniteLoad={false}
        />
      </div>
    </div>
  )
}

export default function Lists() {
  // Kept in state so that each list has the same source across renders, with the pages it has
  // loaded. The keys serve as titles and React keys.
  const [sources] = useState(() => ({
    'a list that ends': new Numbers(),
    'a list that fails after its first page': new Numbers(10),
  }))
  return (
    <>
      {Object.entries(sources).map(([name, dataSource]) => (
        <Example key={name} title={`PMPageWidget: ${name}`}>
          <div className={styles.page}>
            <PMPageWidget
              dataSource={dataSource}
              listBuilder={({ data }) => (
                <WindowedList items={data} rowGap={5}>
                  {Card}
                </WindowedList>
              )}
            />
          </div>
        </Example>
      ))}
      <Example title="QClassicalHeader, QClassicalFooter: a waterfall that loads by itself">
        <Waterfall />
      </Example>
      <Example title="QClassicalFooter: a strip">
        <Strip />
      </Example>
    </>
  )
}
