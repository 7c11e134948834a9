/*
 * Runs `TemplateResource` against the sample server and a started device, with the answers to
 * `shareUnlock` mocked. The first template in the server's list is the basis of all tests. Their
 * order matters: the first test stores the share under the template's id, and the third needs it
 * to start unlocked.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { mvResourceChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import { TemplateResource } from '#app/pages/template/detail/template_resource.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'
import { initNetWork } from '#app/start_network.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, deviceSettings } = await startServer()
startDevice(deviceSettings)
let template: MvInfo
beforeAll(async () => {
  await SpUtil.open()
  initNetWork()
  const filter = { pcursor: '', industryId: 0n, classId: 0n, sortType: 'hot' }
  const { items } = await dataOf(HttpService.requestTemplatesByFilterCondition(filter))
  template = items[0] as MvInfo
})

test('a template is unlocked by a share, and downloaded once', async () => {
  const share = vi.spyOn(mvResourceChannelApi, 'shareUnlock')
  share.mockResolvedValueOnce({ value: false } as never)
  const resource = new TemplateResource(template)
  expect(await resource.get(() => {})).toBe('refused')
  expect(resource.state.value).toEqual({ kind: 'locked' })
  share.mockResolvedValueOnce({ value: true } as never)
  expect(await resource.get(() => {})).toBe('unlocked')

  const onFetchStart = vi.fn()
  // The first call sets `isBusy` before its first await, so the second one, made in the same turn,
  // gives up without touching the download.
  const [first, hasty] = await Promise.all([resource.get(onFetchStart), resource.get(onFetchStart)])
  expect(first).toEqual({ path: expect.any(String) })
  expect(hasty).toBe('givenUp')
  // A new object reads the stored share, starts unlocked and finds the file, so no second fetch
  // starts.
  expect(await new TemplateResource(template).get(onFetchStart)).toEqual(first)
  expect(onFetchStart).toHaveBeenCalledTimes(1)
})

test('an unlocked template can be used at once, however slowly the phone remembers that', async () => {
  vi.spyOn(mvResourceChannelApi, 'shareUnlock').mockResolvedValueOnce({ value: true } as never)
  // This promise never settles: if `unlock` awaited it, the first `get` would hang.
  vi.spyOn(SpUtil, 'putString').mockReturnValueOnce(new Promise(() => {}))
  const resource = new TemplateResource({ ...template, id: 'new' })
  expect(await resource.get(() => {})).toBe('unlocked')
  expect(await resource.get(() => {})).toEqual({ path: expect.any(String) })
})

test('a call for a template ends if the download fails, or if the page goes on', async () => {
  // The id stays, so that the stored share counts; the new hash and url stand for a file that the
  // phone does not have.
  const lost = {
    ...template,
    id: template.id,
    zip: { hash: 'lost', url: `${origin}/no.zip`, ext: 'zip' },
  }
  const resource = new TemplateResource(lost)
  expect(await resource.get(() => {})).toEqual({ failure: MediaFailure.GONE })
  expect(resource.state.value).toEqual({ kind: 'unlocked' })
  // Disposes before `fetch` has set its own `giveUp`, so `fetch` must check `isDisposed` itself.
  const abandoned = resource.get(() => resource.dispose())
  expect(await abandoned).toBe('givenUp')
})
