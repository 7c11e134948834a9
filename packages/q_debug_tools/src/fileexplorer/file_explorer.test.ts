/*
 * Exercises the file store without its page, on the file system that the started test device
 * provides. Before each test the files are written anew and a new explorer is led down to
 * `/support/notes`, so no test depends on another. The helpers look only at the last open folder,
 * so what they return changes with every `open` and `leave`.
 */
import { beforeEach, expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { FileExplorer } from '#packages/q_debug_tools/src/fileexplorer/file_explorer.ts'
import { files } from '#platform/files.ts'

startDevice()
let explorer: FileExplorer
beforeEach(async () => {
  await files.remove('/support')
  await files.writeText('/support/notes/a.txt', 'a')
  await files.writeText('/support/notes/b.txt', 'bb')
  explorer = new FileExplorer()
  // The folders are opened one after another, because `entry` searches the shown list, which is
  // filled only when `open` has resolved.
  for (const name of ['AppDir', 'support', 'notes']) await explorer.open(entry(name))
})

const shown = () => explorer.folders.value.at(-1)?.entries ?? []
const names = () => shown().map(({ name }) => name)
/**
 * Throws instead of returning undefined, so a missing entry fails with its name and the folder
 * searched.
 */
function entry(wanted: string) {
  const found = shown().find(({ name }) => name === wanted)
  if (!found) throw new Error(`there is no ${wanted} in ${explorer.path}`)
  return found
}

test('leads from the roots to each file and back', async () => {
  // The trip through JSON reduces the entry to plain data. The size of 2 is the length of "bb" in
  // bytes.
  expect(JSON.parse(JSON.stringify(entry('b.txt')))).toEqual({
    name: 'b.txt',
    type: 'file',
    absolute: '/support/notes/b.txt',
    size: 2,
    lastModified: expect.any(Number),
    readOnly: false,
  })
  explorer.leave()
  expect(names()).toEqual(['notes'])
  explorer.leave()
  // `/support` lies directly under `/`, and entries there are listed as read-only.
  expect(entry('support').readOnly).toBe(true)
  explorer.leave()
  // The list of roots is already shown, so this extra call must change nothing.
  explorer.leave()
  expect(names()).toEqual(['AppDir', 'ExtRoot'])
})

test('renames within the folder, and does not replace other files', async () => {
  await explorer.rename(entry('a.txt'), 'c.txt')
  expect(names()).toEqual(['b.txt', 'c.txt'])
  // The first name is taken; the others would lead out of the folder or contain a separator. The
  // message must contain the refused name.
  for (const name of ['b.txt', '../b.txt', '..', 'x\\y']) {
    await expect(explorer.rename(entry('c.txt'), name)).rejects.toThrow(name)
  }
  // An empty name resolves without renaming anything.
  await explorer.rename(entry('c.txt'), '')
  expect(await files.readText('/support/notes/b.txt')).toBe('bb')
  expect(names()).toEqual(['b.txt', 'c.txt'])
})

test('deletes, and keeps showing a folder that was opened meanwhile', async () => {
  const deleting = explorer.delete(entry('a.txt'))
  // Leaves before the deletion has ended, so the refreshed list belongs to a folder that is no
  // longer open and must not replace the one shown.
  explorer.leave()
  await deleting
  expect(names()).toEqual(['notes'])
  await explorer.open(entry('notes'))
  expect(names()).toEqual(['b.txt'])
})
