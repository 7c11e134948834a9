/*
 * Checks the stored JSON text in both directions. A table of messages with their exact texts is
 * written and read back; further tables hold texts that reading must refuse and values that
 * writing must refuse. One test between them fixes how far reading may bend: which other spellings
 * it takes and what it drops without an error.
 */
import { create, type DescMessage, equals, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { TimeRangeSchema } from '#proto/gen/engine/basics_pb.js'
import { SorrelBeautyFilterParamSchema } from '#proto/gen/engine/filters_pb.js'
import { PMResolutionType, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { VideoThumbnailResponseSchema } from '#proto/gen/video_editor_pb.js'
import { fromNumberedJson, toNumberedJson } from '#proto/numbered_json.ts'

function stored<Schema extends DescMessage>(
  what: string,
  schema: Schema,
  init: MessageInitShape<Schema>,
  text: string,
) {
  return { what, schema, message: create(schema, init), text }
}

// The map row shows a detour: Object.entries gives the key 3 as the text "3", and writeField reads
// it by the key's type first, so it is stored as the number 3. The largest id stays a text because
// a double cannot hold 2^64 - 1 exactly.
test.each([
  stored('an empty message', VideoProjectWrapperSchema, { trackAssets: [] }, '{}'),
  stored(
    'what was set to nothing',
    VideoProjectWrapperSchema,
    { projectId: 0n, title: '', state: 0, isPitchShifts: false, coverModel: {} },
    '{"1":"0","2":"","12":0,"16":false,"33":{}}',
  ),
  stored(
    'lists, enumerations and nested messages',
    VideoProjectWrapperSchema,
    {
      trackAssets: [{ base: { assetId: -5n, duration: 1.25 } }, {}],
      audioAssets: [{ rhythm: [0, 0.5] }],
      resolutionType: PMResolutionType.TYPE_1_1,
    },
    '{"19":[{"1":{"1":"-5","6":1.25}},{}],"20":[{"9":[0,0.5]}],"27":3}',
  ),
  stored(
    'the largest id',
    TimeRangeSchema,
    { start: 1e-7, id: 2n ** 64n - 1n },
    '{"1":1e-7,"3":"18446744073709551615"}',
  ),
  stored(
    'a map',
    SorrelBeautyFilterParamSchema,
    { deformParams: { 3: { mode: 3, intensity: 0.5 } } },
    '{"3":[{"1":3,"2":{"1":3,"2":0.5}}]}',
  ),
  stored(
    'bytes',
    VideoThumbnailResponseSchema,
    { image: new Uint8Array([255, 216]) },
    '{"1":"/9g="}',
  ),
])('$what is stored and read again', ({ schema, message, text }) => {
  // The text is compared exactly. Integer keys of an object come in ascending order, so the order
  // of the schema's fields does not matter.
  expect(toNumberedJson(schema, message)).toBe(text)
  expect(equals(schema, fromNumberedJson(schema, text), message)).toBe(true)
})

test('reading is lenient where the meaning is clear', () => {
  // Field 27 holds 9, which the enumeration lacks: readValue gives undefined and the field stays
  // unset. Field 999 is not in the schema and is never looked at.
  const text = '{"1":1700000000000001,"6":"2.5","7":"720","16":"true","17":1,"27":9,"999":{"a":1}}'
  const expected = create(VideoProjectWrapperSchema, {
    projectId: 1700000000000001n,
    duration: 2.5,
    videoWidth: 720,
    isPitchShifts: true,
    isAssetTransformApplyAll: true,
  })
  expect(fromNumberedJson(VideoProjectWrapperSchema, text)).toEqual(expected)
})

// The number 1e18 is refused although it fits 64 bits: above 2^53 a JSON number may have been
// rounded already, so longInteger takes safe integers or texts of digits.
test.each([
  ['{"1":', 'JSON'],
  ['[]', 'must be an object'],
  ['{"title":"x"}', 'no field number'],
  ['{"1":1e18}', 'projectId must be of type int64'],
  ['{"2":null}', 'title must be of type string'],
  ['{"6":""}', 'duration must be of type double'],
  ['{"7":1.5}', 'videoWidth must be of type int32'],
  ['{"19":{}}', 'trackAssets must be a list'],
  ['{"26":"x"}', 'VideoEditorProject must be an object'],
])('%s is refused', (text, reason) => {
  expect(() => fromNumberedJson(VideoProjectWrapperSchema, text)).toThrow(reason)
})

// Each value fails the check with which it would be read: 2^31 | 0 is -2^31, and 2^63 wraps to
// -2^63 in 64 bits. Unchecked, NaN would become null in the JSON text.
test.each([
  { duration: Number.NaN },
  { videoWidth: 2 ** 31 },
  { projectId: 2n ** 63n },
  { resolutionType: 9 as PMResolutionType },
])('%o is not written, since it could not be read again', (init) => {
  // Creating the message must succeed here; the refusal has to come from writing.
  const project = create(VideoProjectWrapperSchema, init)
  expect(() => toNumberedJson(VideoProjectWrapperSchema, project)).toThrow(TypeError)
})
