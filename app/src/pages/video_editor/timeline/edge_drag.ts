/**
 * Trimming with the handles of the selected element. While the finger moves, only the page's state
 * changes; the project does when it is lifted.
 */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { pauseHere, seekToTime } from '#app/pages/video_editor/editing/preview_control.ts'
import { deselectPassedClip } from '#app/pages/video_editor/editing/selection.ts'
import {
  updateIsLeftMoved,
  updateMovedPosition,
  updateMovingKey,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { touchPlayhead } from '#app/pages/video_editor/editing/touch_playhead.ts'
import { moveElement, stretchElement } from '#app/pages/video_editor/project/edits/place_element.ts'
import { type Edge, trimClip } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import { momentInClip } from '#app/pages/video_editor/project/playhead.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  checkKeyId,
  checkKeyType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { oneFrameTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { type DragLimits, dragLimits } from '#app/pages/video_editor/timeline/drag_limits.ts'
import type { GestureEnd, GestureMove } from '#toolkit/gestures.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Auto-scroll: pixels from the screen's edges, and how far the timeline scrolls there with each
 * move.
 */
const kScrollZone = 50
const kScrollStep = 10

const { Video, Music } = VideoEditorTrackType

export class EdgeDrag {
  private limits: DragLimits | undefined
  private startTime = 0
  /** The distance of the finger in pixels outwards, without clamping. */
  private way = 0
  private hasToldEnd = false
  /** The frames that arrow keys have moved the edge by, and that are not in the project yet. */
  private steps = 0
  private run = Symbol('a run of keys')
  private readonly isClip: boolean

  constructor(
    private readonly key: TrackDisplayKey,
    private readonly edge: Edge,
    private readonly scroller: TimelineScroller,
  ) {
    this.isClip = checkKeyType(key) === Video
  }

  readonly onStart = (): void => {
    const project = videoEditorPageProjectWrapper()
    // The edit of the last drag may not have ended yet.
    if (!project || videoEditorPageState().movingKey) return
    this.limits = dragLimits(project, this.key, this.edge)
    if (!this.limits) return
    pauseHere()
    this.startTime = this.scroller.time
    this.way = 0
    this.hasToldEnd = false
    updateIsLeftMoved(this.edge === 'left')
    updateMovingKey(this.key)
  }

  /** `fromLeft` and `fromRight`: the distances of the finger from the sides of the screen. */
  move({ dx }: GestureMove, fromLeft: number, fromRight: number): void {
    if (!this.limits) this.onStart()
    if (!this.limits) return
    this.go(dx)
    if (this.isClip) return
    if (fromRight < kScrollZone) this.scroll(kScrollStep)
    else if (fromLeft < kScrollZone) this.scroll(-kScrollStep)
  }

  readonly onEnd = ({ isCancelled }: GestureEnd): void => this.finish(isCancelled)

  /** Merges the edits by keys from now on into one undo step. */
  readonly beginRun = (): void => {
    this.run = Symbol('a run of keys')
  }

  /** Handles an arrow key: moves the edge by one frame to the left or to the right. */
  step(direction: number | undefined): void {
    if (!direction) return
    this.steps += direction
    this.takeSteps()
  }

  /** Coalesced: key presses while an edit is under way follow as one. */
  private takeSteps() {
    if (this.steps === 0) return
    this.onStart()
    if (!this.limits) return
    this.go(this.steps * oneFrameTime * this.scroller.view.scale)
    this.steps = 0
    this.finish(false, this.run)
  }

  private finish(isCancelled: boolean, run?: symbol) {
    if (!this.limits) return
    this.limits = undefined
    const seconds = videoEditorPageState().movedPosition / this.scroller.view.scale
    if (isCancelled || seconds === 0) this.letGo()
    else unawaited(this.apply(seconds, run), 'trimming')
  }

  private go(distance: number): boolean {
    if (!this.limits) return false
    this.way += this.edge === 'left' ? -distance : distance
    const { scale } = this.scroller.view
    const { most, least } = this.limits
    const moved = Math.min(Math.max(this.way, least * scale), most * scale)
    updateMovedPosition(moved)
    if (this.way > moved) this.tellEndOfMusic()
    return moved === this.way
  }

  /** Scrolls the timeline below the finger, and moves the edge by the same distance. */
  private scroll(distance: number) {
    const { view } = this.scroller
    const before = this.way
    if (this.go(distance)) this.scroller.jumpTo(view.time + distance / view.scale)
    else this.way = before
  }

  private async apply(seconds: number, run: symbol | undefined) {
    const isUntouched = touchPlayhead()
    const isDone = await succeeds(this.edit(seconds, run))
    if (isDone && isUntouched() && this.isClip && this.edge === 'left') this.keepEndInPlace(seconds)
    this.letGo()
    this.takeSteps()
  }

  /**
   * Keeps the end of the clip in its place on the screen, as far as the playhead can stay in the
   * clip.
   */
  private keepEndInPlace(seconds: number) {
    const project = videoEditorPageProjectWrapper()
    if (!project) return
    const id = checkKeyId(this.key)
    const index = project.trackAssets.findIndex((clip) => assetIdOf(clip) === id)
    seekToTime(momentInClip(project, index, userTimeRange(this.startTime + seconds, 0)))
  }

  private edit(seconds: number, visit: symbol | undefined): Promise<void> {
    const id = checkKeyId(this.key) ?? 0n
    return changeProject(
      (project) => {
        // An edit that was still running when the drag began may have changed the limits.
        const limits = dragLimits(project, this.key, this.edge)
        if (!limits) return project
        const moved = Math.min(Math.max(seconds, limits.least), limits.most)
        if (this.isClip) return trimClip(project, id, this.edge, moved)
        // The left edge moves the whole element.
        return this.edge === 'left'
          ? moveElement(project, id, -moved)
          : stretchElement(project, id, moved)
      },
      { name: this.isClip ? 'trimClip' : 'placeElement', visit },
    )
  }

  private letGo() {
    updateMovingKey(undefined)
    updateMovedPosition(0)
    updateIsLeftMoved(false)
    // The playhead may be over another clip by now.
    deselectPassedClip()
  }

  private tellEndOfMusic() {
    if (this.hasToldEnd || !this.limits?.isEndOfFile || checkKeyType(this.key) !== Music) return
    this.hasToldEnd = true
    showQToast('已经到达音乐最大时长了')
  }
}
