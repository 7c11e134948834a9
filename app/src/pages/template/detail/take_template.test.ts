/*
 * Takes a template twice, with a different failure each time, and compares the messages in the
 * records. The first call ends at the question about space and never reaches `get`; the second
 * gets past it and fails there.
 */
import { expect, test, vi } from 'vitest'
import { mvResourceChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { readMvInfo } from '#app/model/mv_info.ts'
import { takeTemplate } from '#app/pages/template/detail/take_template.ts'
import type { TemplateResource } from '#app/pages/template/detail/template_resource.ts'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'

// Both failures would show a toast, as the user counts as still here.
vi.mock('#app/components/standard/standard_toast_widget.tsx')

test('the records tell a phone that does not know its space from one without the template', async () => {
  const { records } = startRecordLog()
  const get = () => Promise.reject(new Error('no template'))
  // `takeTemplate` uses just these two members of the resource.
  const resource = { template: readMvInfo({ id: 7 }), get } as unknown as TemplateResource
  const hasSpace = vi.spyOn(mvResourceChannelApi, 'isDeviceSpaceEnough')
  hasSpace.mockRejectedValueOnce(new Error('no answer'))
  await takeTemplate(resource, 0, () => true)
  hasSpace.mockResolvedValueOnce({ $typeName: 'mv.Boolean', value: true })
  await takeTemplate(resource, 0, () => true)
  const messages = () => records.map(({ value }) => JSON.parse(String(value)).em)
  await expect.poll(messages).toEqual(['check device space error', 'Error: no template'])
})
