/** How long the app itself takes to edit and to open a large project, without the media engine. */

import { create } from '@bufbuild/protobuf'
import { changeProject, resendProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  getProjectDraftList,
  saveToDraftAction,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { cutClip } from '#app/pages/video_editor/project/edits/cut_clip.ts'
import { withEngineProject } from '#app/pages/video_editor/project/engine_project.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { store } from '#app/redux/store.ts'
import { files } from '#platform/files.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveAppCalls } from '#platform/rpc.ts'
import { type VideoProjectWrapper, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'
import type { Measurement } from './measurement.ts'
import { onPhone } from './phone.ts'
import { median } from './ratio.ts'

export async function measure(): Promise<Measurement[]> {
  const size = '200 clips, 50 subtitles and 20 sounds'
  return [
    { name: `a cut among ${size}`, value: median(await timesOfCuts()), unit: 'ms', aim: 16 },
    { name: `opening a draft of ${size}`, value: await onPhone(openDraft), unit: 'ms', aim: 100 },
  ]
}

/**
 * Returns the times of 50 cuts in milliseconds. Every run starts from a new large project;
 * otherwise later cuts would work on one that earlier cuts had already split.
 */
async function timesOfCuts(): Promise<number[]> {
  // Two ends of one link within this process: what the app sends through the first is answered at
  // the second. Both are connected before the loop, which sends the project in its first run
  // already.
  const [app, host] = linkPair()
  connectHost(app)
  // An engine that takes no time.
  serveAppCalls(host, [{ name: VideoEditorChannel.typeName, call: async () => null }])
  const times: number[] = []
  for (let run = 0; run < 50; run++) {
    newVideoProject(largeProject())
    // As when the editor opens.
    await resendProject()
    const start = performance.now()
    // Clip 100 stands at index 99, because the ids begin at 1. The time runs until the change is
    // resolved, with the engine's null replies included.
    await changeProject((project) => cutClip(project, 100n, 1, 1000n), {
      undoType: VideoEditorActionType.split,
    })
    times.push(performance.now() - start)
    // Looked up after the clock has stopped. Index 99 now has to hold 1000n, the new id passed
    // above; a cut that changed nothing would leave 100n there and count as a very fast one.
    const cut = store.getState().videoState.projectWrapper?.trackAssets[99]
    if (!cut || assetIdOf(cut) !== 1000n) throw new Error('the clip was not cut')
  }
  return times
}

/**
 * Saves one large draft, then times only reading it back, ten times. The median keeps a single
 * slow reading from deciding the result.
 */
async function openDraft(): Promise<number> {
  const project = largeProject()
  const { trackAssets, audioAssets } = project
  // Puts an empty file at the path of each of the 200 clips and 20 sounds before the draft is
  // saved. Subtitles carry paths too, but get no file.
  for (const { base } of [...trackAssets, ...audioAssets]) {
    if (base) await files.writeText(base.path, '')
  }
  await saveToDraftAction(withEngineProject(project, undefined))
  const times: number[] = []
  for (let run = 0; run < 10; run++) {
    const start = performance.now()
    const [draft] = await getProjectDraftList(0)
    times.push(performance.now() - start)
    if (draft?.trackAssets.length !== 200) throw new Error('the draft was not read')
  }
  return median(times)
}

/**
 * Builds an equal project at every call, with ids in separate ranges: clips 1 to 200, sounds 301
 * to 320, subtitles 401 to 450. So 1000n is still free for the cut.
 */
function largeProject(): VideoProjectWrapper {
  const many = <Value>(count: number, make: (index: number) => Value) =>
    Array.from({ length: count }, (_, index) => make(index))
  // The ranges within the asset begin at 0, and only the display range moves. The last sound,
  // index 19, starts at 570 and ends at 590, within the 600 that 200 clips of 3 fill.
  const base = (id: number, startTime: number, duration: number) => ({
    assetId: BigInt(id),
    path: `/documents/videoeditor/1/res/track/VID_20260118_${id}.mp4`,
    clipRange: { startTime: 0, duration },
    displayRange: { startTime, duration },
    fixClipRange: { startTime: 0, duration },
    duration,
  })
  const probedAssetFile = {
    videoStreamIndex: 0,
    audioStreamIndex: 1,
    streams: many(2, () => ({ width: 1920, height: 1080, rotation: 90 })),
  }
  return updateData(
    create(VideoProjectWrapperSchema, {
      projectId: 1n,
      videoWidth: 720,
      videoHeight: 1280,
      trackAssets: many(200, (index) => ({
        base: base(index + 1, 0, 3),
        speed: 1,
        volume: 1,
        sdkTrackAsset: { assetId: BigInt(index + 1), probedAssetFile },
      })),
      audioAssets: many(20, (index) => ({
        base: base(index + 301, index * 30, 20),
        type: 1,
        sdkAudioAssets: { assetId: BigInt(index + 301), probedAssetFile },
      })),
      subtitleAssets: many(50, (index) => ({
        base: base(index + 401, index * 10, 3),
        subtitleItem: {
          itemPartList: many(3, () => ({
            content: '新品上市，限时优惠',
            textStyle: { fontSize: 24, color: 0xffffffff },
            textRect: { left: 4, top: 4, right: 4, bottom: 4 },
          })),
        },
        sdkSubAsset: { assetId: BigInt(index + 401) },
      })),
    }),
  )
}
