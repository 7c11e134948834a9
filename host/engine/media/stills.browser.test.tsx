/*
 * Checks stills in a browser from request to encoded picture, including orientation, colours,
 * transparency, changed files, cancelling and broken films. The engine is started once for all
 * tests and reached in two ways: through the channel clients and the thumbnail plugin, and through
 * a linked pair whose other end it serves. The tests write their media into one folder, and the
 * film written before the first test is shared by several of them. Results are decoded again and
 * judged by size and by a few sampled pixels.
 */
import { beforeAll, expect, test } from 'vitest'
import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { createRpcClient } from '#packages/plumo_grpcx/index.ts'
import * as VideoThumbnails from '#packages/plumo_video_thumbnail_plugin/index.ts'
import { files } from '#platform/files.ts'
import { linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { ImageChannel, PhotoPickChannel } from '#proto/gen/media_pb.js'

startEngine()
const images = createRpcClient(ImageChannel)
const photoPick = createRpcClient(PhotoPickChannel)
/** Only the phone's own album asks for these. */
const [phone, engine] = linkPair()
serveEngine(engine)
const pictures = hostService(picturesChannel, phone)

const folder = '/temporary/stills'
/**
 * The space and the # are part of the test: a # that is not escaped would end the path in a URL.
 */
const film = `${folder}/film #1.mp4` // upright, 160 × 320
const turnedPhoto = '/external/album/IMG_20260504_224756.jpg' // stored 1440 × 1080, held upright

beforeAll(async () => {
  await files.write(film, await colourFilm(8.29))
})

test('sizes are those of the upright picture', async () => {
  // Both are stored in landscape, so each expected size has the stored sides swapped.
  const sizes = await Promise.all([turnedPhoto, film].map((path) => images.getImageSize({ path })))
  expect(sizes).toMatchObject([
    { width: 1080, height: 1440 },
    { width: 160, height: 320 },
  ])
  await expect(images.getImageSize({ path: `${folder}/nothing.jpg` })).rejects.toThrow()
})

test('a strip has the frame of each time, the last one past the end', async () => {
  await VideoThumbnails.init()
  // Milliseconds, while the colour changes with each full second: 990 is still the first colour,
  // 1000 already the second. 99 000 lies past the end and gets the last frame, from the ninth
  // second; -5 gets the first.
  const times = [0, 990, 1000, 1950, 4000, 8280, 99_000, -5]
  const strip = await Promise.all(
    times.map((time) => VideoThumbnails.getThumbnail(film, time, 40, 40)),
  )
  expect(await Promise.all(strip.map(look))).toEqual(
    ['red', 'red', 'lime', 'lime', 'magenta', 'purple', 'purple', 'red'].map(
      (colour) => `40 × 80, white and ${colour}`,
    ),
  )
  await VideoThumbnails.dispose()
  // Asked after the dispose and without another init, and still answered.
  expect(await look(await VideoThumbnails.getThumbnail(film, 2000, 20, 24))).toContain('blue')
})

test('thumbnails show all of the picture, upright, just large enough for their box', async () => {
  const thumbnail = async (photoPath: string, width: number, height: number) =>
    (await photoPick.getPhotoThumbnail({ photoPath, width, height })).thumbnailData
  expect(await look(await thumbnail(film, 40, 40))).toBe('40 × 80, white and red')
  // A box larger than the film does not enlarge it: the picture keeps its 160 × 320.
  expect(await look(await thumbnail(film, 999, 999))).toMatch('160 × 320')
  // The larger of the two ratios decides, so that the box is covered: 90 / 1080 is more than 90 /
  // 1440, and a twelfth of 1080 × 1440 is 90 × 120. In the next box the height decides, with 160 /
  // 1440, a ninth.
  expect(await look(await thumbnail(turnedPhoto, 90, 90))).toMatch('90 × 120')
  expect(await look(await pictures.picture(turnedPhoto, 90, 160))).toMatch('120 × 160')
})

test('photos are upright whichever way the camera was held', async () => {
  const canvas = new OffscreenCanvas(1280, 640)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  // Four different quarters, from the top left to the bottom right, so that each of the eight
  // orientations gives another arrangement.
  for (const [index, colour] of ['red', 'lime', 'blue', 'white'].entries()) {
    context.fillStyle = colour
    context.fillRect((index % 2) * 640, index > 1 ? 320 : 0, 640, 320)
  }
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg' })
  for (const orientation of [1, 2, 3, 4, 5, 6, 7, 8]) {
    // An Exif segment of one entry.
    const exif = `\xff\xe1\0\x22Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0${String.fromCharCode(orientation)}\0\0\0\0\0\0`
    // One byte for each character, as all codes are below 256. A text encoder would turn those
    // above 127 into two bytes.
    const header = Uint8Array.from(exif, (character) => character.charCodeAt(0))
    // The segment has to follow the two bytes that open a JPEG file; the rest of the photo stays
    // as it was.
    const photo = new Blob([jpeg.slice(0, 2), header, jpeg.slice(2)])
    const path = `${folder}/held ${orientation}.jpg`
    await files.write(path, new Uint8Array(await photo.arrayBuffer()))
    const still = await pictures.picture(path, 40, 40)
    // The browser turns the tagged photo itself when it decodes it, which gives the expected
    // corners. The still has to show the same ones.
    const corners = [photo, new Blob([new Uint8Array(still)])].map(cornerColours)
    const [expected, drawn] = await Promise.all(corners)
    expect(drawn, `orientation ${orientation}`).toEqual(expected)
  }
})

/** For each quarter of the photo: whether it is red, green and blue. */
async function cornerColours(photo: Blob): Promise<boolean[]> {
  // Each quarter shrinks to two by two pixels, and the outermost one is read, away from the
  // blurred borders between the colours.
  const context = new OffscreenCanvas(4, 4).getContext('2d') as OffscreenCanvasRenderingContext2D
  const picture = await createImageBitmap(photo)
  context.drawImage(picture, 0, 0, 4, 4)
  const pixels = [0, 3].flatMap((y) =>
    [0, 3].flatMap((x) => [...context.getImageData(x, y, 1, 1).data]),
  )
  // The shape comes first, so that swapped sides are noticed too. The threshold in the middle
  // absorbs the losses of compression and scaling.
  return [picture.width > picture.height, ...pixels.map((value) => value > 127)]
}

test('the colours are those that the page shows', async () => {
  const shown = new Image()
  shown.src = files.url(turnedPhoto)
  await shown.decode()
  // 3 × 4 is the shape of the upright photo, so nothing is distorted, and each pixel averages a
  // large area.
  const context = new OffscreenCanvas(3, 4).getContext('2d') as OffscreenCanvasRenderingContext2D
  context.imageSmoothingQuality = 'high'
  const pixels = (image: CanvasImageSource) => {
    context.drawImage(image, 0, 0, 3, 4)
    return [...context.getImageData(0, 0, 3, 4).data]
  }
  // Read before the still is drawn, since both use the same canvas.
  const expected = pixels(shown)
  const still = await pictures.picture(turnedPhoto, 90, 90)
  const drawn = pixels(await createImageBitmap(new Blob([new Uint8Array(still)])))
  const differences = drawn.map((value, index) => Math.abs(value - (expected[index] ?? 0)))
  // Of 255 for each channel: the still was scaled and encoded once more, so equal values cannot be
  // expected.
  expect(Math.max(...differences)).toBeLessThan(40)
})

test('what can be seen through stays so', async () => {
  const canvas = new OffscreenCanvas(40, 40)
  // Only the right half is painted; the left half stays transparent.
  canvas.getContext('2d')?.fillRect(20, 0, 20, 40)
  const sticker = `${folder}/sticker.png`
  await files.write(sticker, new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer()))
  const still = await pictures.picture(sticker, 20, 20)
  const context = new OffscreenCanvas(20, 20).getContext('2d') as OffscreenCanvasRenderingContext2D
  context.drawImage(await createImageBitmap(new Blob([new Uint8Array(still)])), 0, 0)
  // At half the size the border lies at x = 10, so both points are well inside their halves. Index
  // 3 is the alpha value.
  const alpha = [5, 15].map((x) => context.getImageData(x, 10, 1, 1).data[3])
  expect(alpha).toEqual([0, 255])
})

test('a file that changed under its name is drawn anew, also when it is of another kind', async () => {
  const path = `${folder}/changing.mp4`
  await files.write(path, await colourFilm(1, 'red'))
  expect(await look(await pictures.picture(path, 40, 40))).toContain('red')
  await files.write(path, await colourFilm(1, 'blue'))
  expect(await look(await pictures.picture(path, 40, 40))).toContain('blue')
  // The name still ends in .mp4, so the kind must come from the content. The width shrinks 27
  // times, from 1080 to 40, and 1440 / 27 rounds to 53.
  await files.copy(turnedPhoto, path)
  expect(await look(await pictures.picture(path, 40, 40))).toMatch('40 × 53')
})

test('a picture that is given up fails at once, the others are drawn', async () => {
  const album = await files.list('/external/album')
  const photos = album.filter((name) => name.startsWith('IMG_'))
  const paths = photos.map((name) => `/external/album/${name}`)
  // Not awaited yet, so that the requests are still under way when one of them is given up.
  const drawn = Promise.allSettled(paths.map((path) => pictures.picture(path, 130, 130)))
  await pictures.giveUp(paths[4] ?? '')
  const failed = (await drawn).flatMap(({ status }, index) =>
    status === 'rejected' ? [index] : [],
  )
  expect(failed).toEqual([4])
})

test('a film that breaks off shows its last picture, lost ones fail, and the next request works', async () => {
  const whole = await files.read('/external/album/VID_20260718_190655.mp4')
  const cut = `${folder}/cut.mp4`
  await files.write(cut, whole.subarray(0, whole.length / 3))
  const lost = `${folder}/lost.mp4`
  await files.write(lost, whole)
  const sound = `${folder}/sound.m4a`
  const pop = await fetch('/assets/sample/sounds/pop.m4a')
  await files.write(sound, new Uint8Array(await pop.arrayBuffer()))

  expect(await look(await VideoThumbnails.getThumbnail(cut, 0, 80, 45))).toMatch('80 × 45')
  expect(await look(await VideoThumbnails.getThumbnail(cut, 5500, 80, 45))).toMatch('80 × 45')
  await expect(VideoThumbnails.getThumbnail(sound, 0, 80, 45)).rejects.toThrow('no picture')
  // The file is removed while these are running, so each may succeed or fail; they only have to
  // end.
  const strip = Promise.allSettled(
    [0, 1, 2, 3, 4, 5].map((second) => VideoThumbnails.getThumbnail(lost, second * 1000, 80, 45)),
  )
  await files.remove(lost)
  await strip
  // A width of 81 makes this a new request, which no still drawn for a width of 80 can answer.
  await expect(VideoThumbnails.getThumbnail(lost, 0, 81, 45)).rejects.toThrow('no file')
  // The failures before must not block later requests for another film.
  expect(await look(await VideoThumbnails.getThumbnail(film, 0, 40, 40))).toContain('red')
})
