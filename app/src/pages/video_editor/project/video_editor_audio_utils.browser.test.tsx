/*
 * Checks that new sounds get the right length and data, and that sound settings reach the right
 * clips. Start positions and display ranges are in engine time, clip ranges in user time, so the
 * clip at double speed makes the two differ. The tests share one project, which the edits must
 * leave as it was.
 */
import { create } from '@bufbuild/protobuf'
import { beforeAll, expect, test } from 'vitest'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import {
  buildAudioAsset,
  setMusicVolume,
  setVideoChange,
} from '#app/pages/video_editor/project/video_editor_audio_utils.ts'
import { sdkTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { saveSound } from '#host/engine/compositor/sound/testing/tones.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { UnreadableMediaError } from '#packages/bq_video_render/index.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'

startEngine()
const song = create(MediaSchema, { path: '/temporary/sounds/song.m4a', name: '歌' })
// Puts the sample song at the path that `song` names, because buildAudioAsset opens the file by
// that path.
beforeAll(async () => {
  const bytes = await (await fetch('/assets/sample/music/track_1.m4a')).arrayBuffer()
  await files.write(song.path, new Uint8Array(bytes))
})

const range = (startTime: number, duration: number) => ({ startTime, duration })
/** Two clips of 10 s, the second at double speed; music at 8 s. */
const project = create(VideoProjectWrapperSchema, {
  resDuration: 20,
  trackAssets: [
    { base: { assetId: 1n, displayRange: range(0, 10) }, speed: 1 },
    { base: { assetId: 2n, displayRange: range(10, 10) }, speed: 2 },
  ],
  audioAssets: [{ type: 1, base: { assetId: 3n, displayRange: range(8, 2) } }],
})
const { Music, MusicEffect, Record } = VideoEditorTrackType

// The project lasts 10 + 10 / 2 = 15 s of user time. From 5 s on, 10 s are left, which cover 15 s
// of engine time; the file of 1.5 s at 10 s covers 3 s.
test.each([
  // Until the next music, until the end of the project, and until the end of the file.
  ['music', Music, 5, 20, 3, 3],
  ['a sound effect', MusicEffect, 5, 20, 10, 15],
  ['a sound effect', MusicEffect, 10, 1.5, 1.5, 3],
])(
  '%s (row %i) from %i s on, of a file of %i s, lasts %i s',
  async (_, row, from, file, user, engine) => {
    const path = `/temporary/sounds/${file}.wav`
    await saveSound(path, file, () => 0)
    // The media tells whole seconds, 1 for the file of 1.5 s, so the expected 1.5 must come from
    // the file itself.
    const told = changed(song, { path, duration: BigInt(Math.floor(file)) })
    const sound = await buildAudioAsset(project, sdkTimeRange(from, 0), told, row)
    expect(sound.base).toMatchObject({
      duration: file,
      clipRange: range(0, user),
      displayRange: range(from, engine),
    })
  },
)

test('a sound has the data of its file; an unreadable file is refused', async () => {
  const start = sdkTimeRange(0, 0)
  const voice = await buildAudioAsset(project, start, song, Record, { changer: 8 })
  expect(voice).toMatchObject({ type: 3, volume: 1, audiofilterModel: { audioChangeType: 8n } })
  // `song` carries no duration, so this length can only come from the file.
  expect(voice.base?.duration).toBeGreaterThan(20)
  const gone = changed(song, { path: '/temporary/sounds/gone.m4a' })
  await expect(buildAudioAsset(project, start, gone, Music)).rejects.toThrow(UnreadableMediaError)
})

test('a setting applies to one clip or to all, and does not change the old project', () => {
  const voices = (isAll: boolean) =>
    setVideoChange(project, { assetId: 2n, isAll, changerId: 7 }).trackAssets.map(
      ({ audiofilterModel }) => audiofilterModel?.audioChangeType,
    )
  // The clip that is not chosen does not even get an empty filter model.
  expect(voices(false)).toEqual([undefined, 7n])
  expect(voices(true)).toEqual([7n, 7n])
  expect(setMusicVolume(project, { assetId: 3n, volumeValue: 0.2 }).audioAssets[0]?.volume).toBe(
    0.2,
  )
  // The project sets no volume, so 0 is the protobuf default.
  expect(project.audioAssets[0]?.volume).toBe(0)
})
