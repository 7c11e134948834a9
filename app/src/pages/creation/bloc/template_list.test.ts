/*
 * Checks that TemplateList records its filters for two requests in a row, the first of which
 * fails.
 */
import { expect, test } from 'vitest'
import { unfiltered } from '#app/model/filter_condition.ts'
import { TemplateList } from '#app/pages/creation/bloc/template_list.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'

test('each request for the first page is recorded with its filters, also after a failure', async () => {
  const { records } = startRecordLog()
  const list = new TemplateList({ id: 7n, name: '宠物' })
  // The record is written before the request goes out, so a failed load must leave one too.
  replyWith(null)
  await list.loadOnce(unfiltered)
  replyWith({ result: 1, data: { dataList: [] } })
  await list.getNewData()
  const params = '{"模版行业":"宠物","排序方式":"默认","模版风格":"全部"}'
  await expect.poll(() => records).toMatchObject([{ params }, { params }])
})
