import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { sceneAt } from '#host/engine/compositor/scene_at.ts'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

test('of texts that follow one another without a gap, each picture shows one', () => {
  const duration = 0.1
  const subAssets = Array.from({ length: 60 }, (_, index) => ({
    assetPath: `text ${index}`,
    displayRange: { start: index * duration, duration },
  }))
  const project = create(VideoEditorProjectSchema, { subAssets })
  for (let picture = 0; picture < 180; picture++) {
    const { steps } = sceneAt(project, picture / 30, false)
    expect(steps).toMatchObject([{ picture: { path: `text ${Math.floor(picture / 3)}` } }])
  }
})
