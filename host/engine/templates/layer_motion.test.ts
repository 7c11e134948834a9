/*
 * Checks that a picture tilted by its key frames leaves no corner of its layer bare, for an
 * upright and a wide layer, at several moments of the motion.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { layerMotion } from '#host/engine/templates/layer_motion.ts'
import { SubAssetAnimationKeyFrameSchema } from '#proto/gen/engine/overlays_pb.js'

test.each([
  { width: 648, height: 1024 },
  { width: 1024, height: 648 },
])('a picture that turns covers the corners of its layer ($width × $height)', (layer) => {
  const keyFrames = [10, -10].map((rotate) =>
    create(SubAssetAnimationKeyFrameSchema, {
      assetTransformation: { positionX: 50, positionY: 50, scaleX: 120, scaleY: 120, rotate },
    }),
  )
  for (const progress of [0, 0.2, 0.5, 0.9, 1]) {
    const { scaleX, scaleY, rotation } = layerMotion(keyFrames, progress, layer)
    // A tilt to either side needs the same size, so the sign is dropped.
    const angle = (Math.abs(rotation) * Math.PI) / 180
    const [halfWidth, halfHeight] = [layer.width / 2, layer.height / 2]
    // Where the outermost corners of the layer lie in the picture before it was turned.
    const across = halfWidth * Math.cos(angle) + halfHeight * Math.sin(angle)
    const down = halfHeight * Math.cos(angle) + halfWidth * Math.sin(angle)
    // At 10° the narrow layer needs 324 × 0.985 + 512 × 0.174 ≈ 408 across, so `scaleX` has to be
    // at least 1.26.
    expect(halfWidth * scaleX).toBeGreaterThanOrEqual(across - 0.001)
    expect(halfHeight * scaleY).toBeGreaterThanOrEqual(down - 0.001)
  }
})
