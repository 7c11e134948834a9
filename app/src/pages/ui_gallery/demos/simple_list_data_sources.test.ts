/*
 * Runs the sample data sources against a started sample server. The server must be up before the
 * device gets its settings, and the network is set up before the first test.
 */
import { beforeAll, expect, test } from 'vitest'
import {
  SimpleListDataSource,
  SimpleListEditorDataSource,
} from '#app/pages/ui_gallery/demos/simple_list_data_sources.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

const names = ({ content }: SimpleListDataSource) => content.value.items.map(({ name }) => name)

test('a refresh loads the next page, and after the last one the first', async () => {
  const source = new SimpleListDataSource()
  await source.refresh()
  const first = names(source)
  expect(first).toHaveLength(20)
  await source.refresh()
  expect(names(source)).not.toEqual(first)
  // The number of pages is not fixed here, so it refreshes until the names of the first page come
  // round again.
  await expect.poll(() => source.refresh().then(() => names(source))).toEqual(first)
})

test('an edited list keeps two items when a further page comes', async () => {
  const source = new SimpleListEditorDataSource()
  await source.refresh()
  const last = names(source).slice(-2)
  const shown: number[] = []
  source.content.listen(({ items }) => shown.push(items.length))
  await source.loadMore()
  expect(names(source).slice(0, 2)).toEqual(last)
  // The whole page of 20, then the two kept items, then those two with 20 new ones.
  expect(shown).toEqual([20, 2, 22])
})
