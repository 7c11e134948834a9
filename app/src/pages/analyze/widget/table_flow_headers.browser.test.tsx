/*
 * Mounts a table of 300 plain rows in a real browser and drags it with a simulated finger. The
 * upward drag checks that the titles leave and come back after the release. The sideways drag then
 * goes on with the same table and checks that titles and cells move together while the first
 * column stays.
 */
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { FlowStickyHeadersTable, TableRow } from '#app/pages/analyze/widget/table_flow_headers.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { finger } from '#toolkit/testing/hand.ts'

const columns = ['消耗', '曝光', '点击', '转化', '成本'].map((title) => ({
  key: title,
  width: 100,
  title,
}))
const rows = Array.from({ length: 300 }, (_, number) => ({ number }))

function Table() {
  return (
    <FlowStickyHeadersTable
      area={useRefresh()}
      header={null}
      footer={null}
      corner="素材"
      columns={columns}
      rows={rows}
      placeholder={null}
    >
      {({ number }) => (
        <TableRow title={`第${number}行`}>
          {columns.map(({ key, width }) => (
            <div key={key} style={{ width, flex: 'none' }}>
              {key + number}
            </div>
          ))}
        </TableRow>
      )}
    </FlowStickyHeadersTable>
  )
}

test('titles stay above their columns, and give way only while a finger pushes the rows up', async () => {
  // The five columns take 500 pixels, more than the 360 of the body, so the table can scroll
  // sideways.
  document.body.style.cssText = 'margin: 0; height: 600px; width: 360px'
  createRoot(document.body).render(<Table />)
  const boxOf = (text: string) =>
    page.getByText(text, { exact: true }).element().getBoundingClientRect()
  await expect.element(page.getByText('第0行')).toBeVisible()

  await finger.down(300, 500)
  // Small steps while the finger stays down: the titles hide just during a held touch, so the next
  // check must come before the release.
  for (let y = 490; y >= 100; y -= 10) await finger.move(300, y)
  await expect.poll(() => boxOf('点击').bottom).toBeLessThanOrEqual(0)
  // The row that was touched may have been removed by now.
  await finger.up()
  await expect.poll(() => boxOf('点击').top).toBe(0)

  await finger.down(300, 300)
  for (let x = 290; x >= 150; x -= 10) await finger.move(x, 300)
  await finger.up()
  await expect.poll(() => boxOf('曝光').left).toBeLessThan(250)
  // Compared after the poll has seen the columns move; before that, equal positions would prove
  // nothing about scrolling.
  expect(boxOf('曝光').left).toBe(boxOf('曝光5').left)
  expect([boxOf('素材').left, boxOf('第5行').left]).toEqual([0, 0])
})
