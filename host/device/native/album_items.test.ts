/*
 * Puts photos and films into the album folder of a started device and checks what the album
 * service lists. The helpers build the media in memory; put writes them and sets their age, on
 * which the order of the list depends. The tests share one folder, so files of earlier ones stay,
 * and later ones add a file with the current time to find it first.
 */
import { mkdir, readFile, stat, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import {
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  Mp4OutputFormat,
  Output,
} from 'mediabunny'
import sharp from 'sharp'
import { beforeAll, expect, test, vi } from 'vitest'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { startDevice } from '#host/testing/start_device.ts'
import type { AlbumItem } from '#platform/album.ts'
import { files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'

const { dataFolder, restart } = startDevice()
const album = hostService(albumFolderChannel)
const placeOf = (path: string) => join(dataFolder, 'files/external/album', path)

/** Sets the modification time: the newest of all, or as old as that many minutes. */
async function put(path: string, bytes: Uint8Array | string, minutesAgo = 0) {
  const content = typeof bytes === 'string' ? new TextEncoder().encode(bytes) : bytes
  await files.write(`/external/album/${path}`, content)
  const time = Date.now() / 1000 - minutesAgo * 60
  await utimes(placeOf(path), time, time)
}

const photo = () => sharp({ create: { width: 40, height: 20, channels: 3, background: 'red' } })

/** 1.24 seconds long, held upright. */
async function film(): Promise<Uint8Array> {
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const source = new EncodedVideoPacketSource('vp8')
  // The frames are coded 40 by 20; the quarter turn makes that 20 by 40 for the viewer.
  output.addVideoTrack(source, { rotation: 90 })
  await output.start()
  const decoderConfig = { codec: 'vp8', codedWidth: 40, codedHeight: 20 }
  // Nine zero bytes are no picture, but the size and the 1.24 seconds, listed as 1240
  // milliseconds, are kept in the container.
  await source.add(new EncodedPacket(new Uint8Array(9), 'key', 0, 1.24), { decoderConfig })
  await output.finalize()
  return new Uint8Array(target.buffer as ArrayBuffer)
}

/** With its head, and without the pictures that it tells of. */
async function brokenOff(): Promise<Uint8Array> {
  const bytes = Buffer.from(await film())
  // indexOf gives the start of the name mdat, so 4 more bytes keep that name and cut off what
  // follows.
  return bytes.subarray(0, bytes.indexOf('mdat') + 4)
}

const coverOf = (item?: AlbumItem) => ({ coverId: item?.id, coverModified: item?.modified })

// Clears what the device may have put there at its start, since the first test compares the whole
// list and its counts.
beforeAll(() => files.remove('/external/album'))

test('the album tells of each photo and film how it is looked at, the newest first', async () => {
  // Orientation 6 asks for a quarter turn, so these have to be listed as 20 by 40.
  const turned = photo().withMetadata({ orientation: 6 })
  await put('plain.png', await photo().png().toBuffer(), 1)
  await put('turned.jpg', await turned.jpeg().toBuffer(), 2)
  await put('turned.avif', await turned.avif().toBuffer(), 3)
  await put('Wedding/film.avi', await film(), 4)
  await put('Wedding/day 2/broken.MP4', 'no film', 5)
  await put('broken off.mp4', await brokenOff(), 6)
  // This file and the hidden one get the newest time, so they would head the list if they were not
  // left out.
  await put('notes.txt', 'no photo')
  await put('.hidden.png', await photo().png().toBuffer())

  const all = await album.items('', 0, 10_000_000)
  expect(all.map(({ path, ...item }) => [path.slice(16), item])).toEqual([
    ['plain.png', expect.objectContaining({ type: 0, width: 40, height: 20, duration: 0 })],
    ['turned.jpg', expect.objectContaining({ type: 0, width: 20, height: 40, duration: 0 })],
    ['turned.avif', expect.objectContaining({ type: 0, width: 20, height: 40, duration: 0 })],
    [
      'Wedding/film.avi',
      expect.objectContaining({ type: 1, width: 20, height: 40, duration: 1240 }),
    ],
    // The app hides films without a duration, so these count as one second.
    ['Wedding/day 2/broken.MP4', expect.objectContaining({ type: 1, duration: 1000 })],
    ['broken off.mp4', expect.objectContaining({ type: 1, duration: 1000 })],
  ])
  expect(all.map(({ created }) => Number.isInteger(created))).not.toContain(false)

  const [plain, , , wedding] = all
  expect(await album.albums()).toEqual([
    { albumId: '', name: '最近项目', ...coverOf(plain), assetsCount: 6 },
    { albumId: 'Wedding', name: 'Wedding', ...coverOf(wedding), assetsCount: 2 },
  ])
  // Both pages come from the list that albums has just read. The item all[4] lies deeper, in "day
  // 2", and still counts for Wedding.
  expect(await album.items('Wedding', 0, 1)).toEqual([wedding])
  expect(await album.items('Wedding', 1, 10_000_000)).toEqual([all[4]])
})

test('only what has changed is looked at again, also after a restart', async () => {
  await put('same.png', await photo().png().toBuffer())
  const before = await album.items('', 0, 100)

  const place = placeOf('same.png')
  const [{ atime, mtime }, bytes] = await Promise.all([stat(place), readFile(place)])
  // The length stays the same and the times are put back, but the bytes are no photo any more:
  // reading them again would lose the width and height.
  await writeFile(place, bytes.fill(0))
  await utimes(place, atime, mtime)
  await restart()
  // stat gives mtime as a Date in whole milliseconds, so a finer fraction of the time may be lost.
  const modified = expect.any(Number)
  expect(await album.items('', 0, 100)).toEqual(before.map((item) => ({ ...item, modified })))

  await put('same.png', await photo().resize(10, 10).png().toBuffer())
  expect((await album.items('', 0, 1))[0]).toMatchObject({ width: 10, height: 10 })
})

test('an index that cannot be written hides no photo', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Blocks the path of the temporary file.
  await mkdir(join(dataFolder, 'album.json.part'))
  await put('late.png', await photo().png().toBuffer())
  expect((await album.items('', 0, 1))[0]).toMatchObject({ path: '/external/album/late.png' })
  expect(logged).toHaveBeenCalled()
})

test('uploads replace no files of the album, and get plain names', async () => {
  const picture = await photo().png().toBuffer()
  const put = async (album_: string, name: string, ...pieces: Uint8Array[]) => {
    const uploadId = crypto.randomUUID()
    // Each piece is awaited, since receive appends in the order of the calls.
    for (const piece of pieces) await album.receive(uploadId, piece)
    return album.keep(uploadId, album_, name)
  }
  const pieces = [picture.subarray(0, 50), picture.subarray(50)]
  expect(await put('Trip', 'a.png', ...pieces)).toBe(true)
  expect(await put('Trip', 'a.png', ...pieces)).toBe(true)
  // The folder "_" and the file "__.._a.png" expected below show that neither dots nor slashes
  // lead out of the album.
  expect(await put('..', '../../a.png', ...pieces)).toBe(true)
  // Nine zero bytes are neither photo nor film, so keep answers false; without any piece it
  // rejects.
  expect(await put('Trip', 'b.png', new Uint8Array(9))).toBe(false)
  await expect(put('Trip', 'c.png')).rejects.toThrow('no piece')

  expect(await files.list('/external/album/Trip')).toEqual(['a.png', 'a_1.png'])
  expect(await files.list('/external/album/_')).toEqual(['__.._a.png'])
  expect(await files.read('/external/album/Trip/a_1.png')).toEqual(new Uint8Array(picture))
})
