import { expect, test } from 'vitest'
import { isAtEnd } from '#app/pages/video_editor/editing/preview_control.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'

test('every length is played to its end, and not a moment less', () => {
  for (let hundredths = 10; hundredths <= 12_000; hundredths += 1) {
    const seconds = hundredths / 100
    const project = sampleProject([{ seconds, speed: hundredths % 3 ? 1 : 2 }])
    const at = (time: number) => isAtEnd(realCurrentTime(time, project.trackAssets), project)
    if (!at(seconds) || at(seconds - 0.08)) expect.fail(`a clip of ${seconds} s ends elsewhere`)
  }
})
