/*
 * Pins down what the protobuf library does with presence, lists of numbers and unknown fields.
 * Each test takes a message through its binary form and compares what comes out, so a changed
 * library or schema shows here first.
 */
import { clone, create, fromBinary, isFieldSet, toBinary } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { AudioFilterParamSchema } from '#proto/gen/engine/audio_pb.js'
import { GradientColorOptionsSchema } from '#proto/gen/engine/frame_fill_pb.js'

test('a field that was set to zero is told from one that never was', () => {
  const filter = create(AudioFilterParamSchema, { enableAgc: false, targetLoudness: 0 })
  const read = fromBinary(AudioFilterParamSchema, toBinary(AudioFilterParamSchema, filter))
  expect(read).toMatchObject({ enableAgc: false, enableDenoise: false, targetLoudness: 0, id: 0n })
  const { enableAgc, enableDenoise, targetLoudness } = AudioFilterParamSchema.field
  const fields = [enableAgc, enableDenoise, targetLoudness]
  // The values read are the same for a field set to false and one left out, so only isFieldSet
  // tells them apart. toNumberedJson decides by it what to write.
  expect(fields.map((field) => isFieldSet(read, field))).toEqual([true, false, true])
})

test('lists of numbers are written one by one, and read in either form', () => {
  const separate = new Uint8Array([0x3d, 0, 0, 0x80, 0x3f, 0x3d, 0, 0, 0, 0x40])
  const packed = new Uint8Array([0x3a, 8, 0, 0, 0x80, 0x3f, 0, 0, 0, 0x40])
  const options = create(GradientColorOptionsSchema, { stops: [1, 2] })
  // The separate form repeats its tag before each of the two numbers; the packed one has a single
  // tag and a length of 8 bytes.
  expect(toBinary(GradientColorOptionsSchema, options)).toEqual(separate)
  expect(fromBinary(GradientColorOptionsSchema, packed)).toEqual(options)
})

test('a field of a newer schema outlives reading, copying and writing', () => {
  const bytes = new Uint8Array([0x18, 1, 0xa0, 6, 5])
  // Reading and cloning must both keep the unknown field, or the bytes would come out shorter.
  const filter = clone(AudioFilterParamSchema, fromBinary(AudioFilterParamSchema, bytes))
  expect(toBinary(AudioFilterParamSchema, filter)).toEqual(bytes)
})
