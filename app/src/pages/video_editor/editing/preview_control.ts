/** Controls the engine's preview of the open project: its format, playing and seeking. */

import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { prepareCover } from '#app/pages/video_editor/cover/cover.ts'
import { tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject, resendProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  rememberProject,
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import {
  updateCurrentTime,
  updateIsPlayingAction,
  updateScaleType,
  updateTexture,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { touchPlayhead } from '#app/pages/video_editor/editing/touch_playhead.ts'
import { changeShape, shapeOf } from '#app/pages/video_editor/project/edits/change_shape.ts'
import {
  changeToSDKTimeRange,
  totalDurationInUserTime,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorUserTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { phoneScreen, upright } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The longer side of the preview in pixels. Exported videos are no larger. */
const kLargestPreview = 1280

/** Shows the open project or, with `newShape`, the project after its format has changed. */
export async function updatePreview(newShape?: PhotoGenerateScaleType): Promise<void> {
  const isOpen = rememberProject()
  if (newShape !== undefined) {
    const shape = (project: VideoProjectWrapper) =>
      changeShape(project, newShape, upright(phoneScreen.value).width)
    await changeProject(shape, { name: '_updateSizeAction', isPreviewed: false })
  }
  await followShape()
  if (isOpen()) tellFailure(prepareCover(newShape === undefined))
}

/** Creates the preview for the project's format, unless it exists. */
export async function followShape(): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  const shape = shapeOf(project)
  const { texture, scaleType } = videoEditorPageState()
  if (texture < 0 || shape !== scaleType) await makePreview(shape)
}

async function makePreview(scaleType: PhotoGenerateScaleType): Promise<void> {
  const isOpen = rememberProject()
  const long = Math.min(pt2px(upright(phoneScreen.value).width), kLargestPreview)
  const short = (long * 9) / 16
  const isLying = scaleType === PhotoGenerateScaleType.LANDSCAPE_SCALE
  const [width, height] = isLying ? [long, short] : [short, long]
  const { texture } = await videoEditorChannelApi.createPreview({
    width: Math.floor(width),
    height: Math.floor(height),
  })
  // Meanwhile the user may have changed the format back.
  const isWanted = () => {
    const project = videoEditorPageProjectWrapper()
    return isOpen() && project !== undefined && shapeOf(project) === scaleType
  }
  try {
    // An engine may show a project only in the preview that was open when it received it.
    if (isWanted()) await resendProject()
  } catch (error) {
    release(texture)
    throw error
  }
  if (!isWanted()) {
    release(texture)
    if (!isOpen()) return
    // The old preview is visible again, but has missed the changes since.
    await resendProject()
    seekToTime(videoEditorPageState().currentTime)
    return
  }
  const before = videoEditorPageState().texture
  updateTexture(Number(texture))
  updateScaleType(scaleType)
  if (before >= 0) release(BigInt(before))

  playOrPauseVideo(false)
  seekToTime(videoEditorPageState().currentTime)
}

export function playOrPauseVideo(play: boolean): void {
  touchPlayhead()
  const { texture, currentTime } = videoEditorPageState()
  const project = videoEditorPageProjectWrapper()
  if (texture < 0 || !project) {
    addProduceExceptionLog('video_editor_page', 'playOrPauseVideo', '_model.state.texture < 0')
    updateIsPlayingAction(false)
    return
  }
  updateIsPlayingAction(play)
  if (!play) unawaited(pause(), 'pausing the preview')
  else unawaited(startPlaying(isAtEnd(currentTime, project)), 'playing the preview')
}

/** The pause that the engine is carrying out; null after a seek. */
let halt: symbol | null = null

/** The playhead snaps to the frame at which the engine has paused. */
async function pause(): Promise<void> {
  const halting = Symbol('a pause')
  // Before the call: an engine may report its time at once.
  halt = halting
  try {
    await videoEditorChannelApi.pause()
  } finally {
    if (halt === halting) halt = null
  }
}

/** Whether the playhead follows the engine's clock. */
export const isFollowingPreview = (): boolean =>
  (videoEditorPageState().isPlaying || halt !== null) && jumps === 0

async function startPlaying(fromStart: boolean): Promise<void> {
  try {
    if (fromStart) await jumpTo(0)
    // Meanwhile the user may have paused the preview, or left the app.
    if (videoEditorPageState().isPlaying) await videoEditorChannelApi.play()
  } catch (error) {
    updateIsPlayingAction(false)
    throw error
  }
}

/** Position reports are stale while a seek is pending. */
let jumps = 0

/** Seeks to an engine time, before playing from there. */
export async function jumpTo(time: number): Promise<void> {
  jumps += 1
  try {
    await videoEditorChannelApi.seekTo({ time })
  } finally {
    jumps -= 1
  }
}

/**
 * Pauses for an action at the playhead. The action applies to the frame that is visible at this
 * moment, however long the engine takes to pause.
 */
export function pauseHere(): void {
  touchPlayhead()
  const { isPlaying, currentTime } = videoEditorPageState()
  if (isPlaying || halt) pauseAt(currentTime)
}

/** Pauses at this time, wherever the engine is. */
export function pauseAt(time: VideoEditorUserTimeRange): void {
  updateIsPlayingAction(false)
  unawaited(videoEditorChannelApi.pause(), 'pausing the preview')
  seekToTime(time)
}

export function seekToTime(range: VideoEditorUserTimeRange): void {
  if (!videoEditorPageProjectWrapper()) return
  touchPlayhead()
  halt = null
  showMoment(range)
  updateCurrentTime(range)
}

/** Seeks in the preview only, without moving the playhead. */
export function showMoment(range: VideoEditorUserTimeRange): void {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  const { start: time } = changeToSDKTimeRange(range, project)
  unawaited(videoEditorChannelApi.seekTo({ time }), 'seeking in the preview')
}

/** Releases the preview, if there is one. */
export function doReleasePreview(): void {
  const { texture } = videoEditorPageState()
  if (texture < 0) return
  release(BigInt(texture))
  updateTexture(-1)
}

const release = (texture: bigint) =>
  unawaited(videoEditorChannelApi.release({ texture }), 'releasing a preview')

/** Epsilon in seconds; shorter than any frame. */
const kEpsilon = 0.01

export const isAtEnd = ({ start }: VideoEditorUserTimeRange, project: VideoProjectWrapper) =>
  totalDurationInUserTime(project).duration - start < kEpsilon
