import { expect, test } from 'vitest'
import {
  bringEffect,
  hasBeenFetched,
} from '#app/pages/video_editor/panels/video_effect/effect_package.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

const device = startDevice()

test.each(['android', 'ios'] as const)(
  'an effect that is on the phone is used without a network: %s',
  async (platform) => {
    await device.restart({ platform })
    await SpUtil.open()
    const effect = { hash: `snow-${platform}`, url: '/effects/snow.zip', ext: 'zip' }
    const folder = `/support/Caches/resource_file/obj/${effect.hash}`
    await files.writeText(`${folder}/config.json`, '{}')
    expect(await bringEffect(effect)).toBe(folder)
    expect(hasBeenFetched(effect)).toBe(true)
  },
)
