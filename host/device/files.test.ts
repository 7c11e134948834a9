/*
 * Runs the app's file calls against a device and compares the results with what lies in its data
 * folder. The first group covers ordinary use: whole and partial reads and writes, copying,
 * renaming, removing, and the answers for missing files and for the roots. The second tries paths
 * that point outside their root with each kind of call, and checks that nothing outside was
 * changed. Where the calls themselves could not show a trace, the tests look at the disk directly
 * through `device.dataFolder`.
 */
import { readdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { beforeAll, describe, expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

const device = startDevice()

describe('files', () => {
  test('are written whole, read whole and in part, and told about', async () => {
    // A byte holds 0 to 255, so the values wrap: index 298 is stored as 42 and 299 as 43, which
    // the read from 298 below expects.
    const bytes = Uint8Array.from({ length: 300 }, (_, index) => index)
    const start = Date.now()
    await files.write('/documents/video/a/clip.mp4', bytes)

    expect(await files.read('/documents/video/a/clip.mp4')).toEqual(bytes)
    // The end is not included: 10 to 13 gives three bytes.
    expect([...(await files.read('/documents/video/a/clip.mp4', 10, 13))]).toEqual([10, 11, 12])
    expect([...(await files.read('/documents/video/a/clip.mp4', 298))]).toEqual([42, 43])
    // A range that begins beyond the 300 bytes gives an empty result, not an error.
    expect(await files.read('/documents/video/a/clip.mp4', 400, 500)).toHaveLength(0)

    const info = await files.info('/documents/video/a/clip.mp4')
    expect(info).toMatchObject({ size: 300, isDirectory: false })
    // File systems store timestamps with a coarser resolution.
    expect(info?.modifiedAt).toBeGreaterThan(start - 5_000)
    expect(info?.modifiedAt).toBeLessThan(Date.now() + 5_000)
    expect(await files.list('/documents/video/a')).toEqual(['clip.mp4'])
  })

  test('a failed write leaves the old file and no trace', async () => {
    await files.writeText('/support/kept/notes.txt', 'old')
    // The source does not exist, so the copy fails after its target has been named. The target
    // must keep its old text, and no half-made file may appear beside it.
    await expect(files.copy('/support/missing.txt', '/support/kept/notes.txt')).rejects.toThrow()
    expect(await files.readText('/support/kept/notes.txt')).toBe('old')
    expect(await files.list('/support/kept')).toEqual(['notes.txt'])

    // This folder lies beside `files`, outside all the roots, so the app cannot list it and the
    // test has to read it from the disk.
    const parts = join(device.dataFolder, 'parts')
    expect(readdirSync(parts)).toEqual([])
    // Stands for an unfinished write that nobody cleaned up; the next start has to delete it.
    writeFileSync(join(parts, 'cut off by a power failure'), 'ne')
    await device.restart()
    expect(readdirSync(parts)).toEqual([])
  })

  test('can be written in pieces, in any order', async () => {
    // Each of the four characters takes three bytes in UTF-8, so the text has 12 bytes and the cut
    // at 3 falls after the first character.
    const bytes = new TextEncoder().encode('一部电影')
    // The later piece comes first: it creates the file and its folder, and leaves bytes 0 to 2 to
    // be filled by the next call.
    await files.writeAt('/temporary/parts/film.mp4', 3, bytes.subarray(3))
    await files.writeAt('/temporary/parts/film.mp4', 0, bytes.subarray(0, 3))
    expect(await files.readText('/temporary/parts/film.mp4')).toBe('一部电影')
  })

  test('can be appended to, copied, renamed and removed, folders too', async () => {
    // The first append creates the file together with its folder.
    await files.append('/temporary/log/today.txt', new TextEncoder().encode('一'))
    await files.append('/temporary/log/today.txt', new TextEncoder().encode('二'))
    // Copied before the rename below, so the copy keeps its own `today.txt` when the original
    // moves away.
    await files.copy('/temporary/log', '/external/saved/log')
    await files.writeText('/temporary/old/yesterday.txt', '零')
    // The target already exists with other text; renaming replaces it.
    await files.rename('/temporary/log/today.txt', '/temporary/old/yesterday.txt')

    expect(await files.readText('/external/saved/log/today.txt')).toBe('一二')
    expect(await files.readText('/temporary/old/yesterday.txt')).toBe('一二')
    // Renaming the only file away leaves its folder behind, empty.
    expect(await files.list('/temporary/log')).toEqual([])

    await files.remove('/external/saved')
    // Removing what is already gone is no error.
    await files.remove('/external/saved')
    expect(await files.exists('/external/saved/log/today.txt')).toBe(false)
  })

  test('what is missing is told by the name that the app knows', async () => {
    // Asking about something missing gives null or an empty list; only reading it fails.
    expect(await files.info('/documents/nothing')).toBeNull()
    expect(await files.list('/documents/nothing')).toEqual([])
    // The message must end with the path as the app wrote it, not with the place on the computer's
    // disk.
    await expect(files.read('/documents/nothing')).rejects.toMatchObject({
      code: 'ENOENT',
      message: expect.stringMatching(/'\/documents\/nothing'$/),
    })
  })

  test('the roots can be seen and emptied, but neither removed nor joined by others', async () => {
    await files.writeText('/temporary/cache/a.txt', 'a')
    // Removing a root deletes its content, but the root itself stays and is still listed below.
    await files.remove('/temporary')
    expect(await files.list('/temporary')).toEqual([])
    expect(await files.list('/')).toEqual([
      'databases',
      'documents',
      'external',
      'support',
      'temporary',
    ])
    await expect(files.remove('/')).rejects.toMatchObject({ code: 'forbidden' })
    await expect(files.writeText('/new.txt', '')).rejects.toMatchObject({ code: 'forbidden' })
  })
})

/** On Windows only some users may make links. */
const hasLinks = process.platform !== 'win32'

describe('a path that leaves its root', () => {
  beforeAll(() => {
    // The root `/documents` of the app is this folder on the disk. The secret is written two
    // levels above it, outside all the roots.
    const documents = join(device.dataFolder, 'files/documents')
    writeFileSync(join(device.dataFolder, 'secret.txt'), 'secret')
    if (!hasLinks) return
    symlinkSync(device.dataFolder, join(documents, 'out'))
    // The target of this link does not exist. Writing through it would create `missing` in the
    // data folder, which the comparison of the listings would reveal.
    symlinkSync(join(device.dataFolder, 'missing'), join(documents, 'dangling'))
  })

  test.each([
    ['upwards', '/documents/../../preferences.json'],
    ['from one root into another', '/documents/../support/secret.txt'],
    ['to a place of the computer', '/etc/passwd'],
    ['by a root that only begins like one', '/documents2/secret.txt'],
    ['from the working folder', 'documents/secret.txt'],
    ['to the uniform address of a file', 'file:///etc/passwd'],
    ['by the other kind of slash', '/documents\\..\\..\\secret.txt'],
    ['behind a zero byte', '/documents/a\0/../../../secret.txt'],
    ['with nothing in it', ''],
    ['that is no text at all', null as unknown as string],
    ...(hasLinks
      ? [
          ['through a link to a folder', '/documents/out/secret.txt'],
          ['through a link to what is not there yet', '/documents/dangling'],
        ]
      : []),
  ])('%s is refused', async (_, path) => {
    // Taken for each path anew, so that any entry added to or removed from the data folder is
    // noticed.
    const before = readdirSync(device.dataFolder)
    // The path is tried as source and as target, since `copy` and `rename` take two and each has
    // to be checked.
    const attempts = [
      () => files.read(path),
      () => files.info(path),
      () => files.list(path),
      () => files.writeText(path, 'changed'),
      () => files.append(path, new Uint8Array(1)),
      () => files.writeAt(path, 0, new Uint8Array(1)),
      () => files.makeDirectory(path),
      () => files.copy(path, '/temporary/stolen'),
      () => files.rename(path, '/temporary/stolen'),
      () => files.copy('/documents', path),
      () => files.remove(path),
    ]
    for (const attempt of attempts) {
      // The code must be `forbidden` even where nothing exists at the path: an answer such as null
      // or `ENOENT` would tell the app something about places outside its roots.
      await expect(attempt()).rejects.toMatchObject({ code: 'forbidden' })
    }
    expect(readdirSync(device.dataFolder)).toEqual(before)
    expect(readFileSync(join(device.dataFolder, 'secret.txt'), 'utf8')).toBe('secret')
    // Had a copy or rename succeeded, its result would be here.
    expect(await files.exists('/temporary/stolen')).toBe(false)
  })

  test('escaped characters are plain characters of a name', async () => {
    // Decoded, `%2e%2e` would be `..` and `%2f` a slash, and the path would lead out of the
    // folder. Paths are not decoded, so these are odd but ordinary names, and the listing returns
    // them unchanged.
    await files.writeText('/documents/%2e%2e/%2e%2e%2fout.txt', 'inside')
    expect(await files.list('/documents/%2e%2e')).toEqual(['%2e%2e%2fout.txt'])
  })
})
