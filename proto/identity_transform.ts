import { create } from '@bufbuild/protobuf'
import { type AssetTransform, AssetTransformSchema } from '#proto/gen/engine/basics_pb.js'

/** In the middle, upright and at its natural size. An opacity of 0 is full. */
export function createIdentityTransform(): AssetTransform {
  return create(AssetTransformSchema, {
    anchorX: 50,
    anchorY: 50,
    positionX: 50,
    positionY: 50,
    scaleX: 100,
    scaleY: 100,
    rotate: 0,
    opacity: 0,
  })
}
