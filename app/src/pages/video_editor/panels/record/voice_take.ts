import { create } from '@bufbuild/protobuf'
import {
  animationFrames,
  filter,
  firstValueFrom,
  map,
  ReplaySubject,
  takeUntil,
  takeWhile,
} from 'rxjs'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { reportFailure } from '#app/logger/produce_report/produce_report_util.ts'
import { saveMediaToApp } from '#app/pages/media/video_editor_res_utils.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  rememberProject,
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  kRecorderTimeout,
  type PanelRecorder,
} from '#app/pages/video_editor/panels/record/panel_recorder.ts'
import { RecordingPlaceholder } from '#app/pages/video_editor/panels/record/recording_placeholder.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  getAudioTypeList,
  maxDurationWithCurrentTime,
} from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  keyByType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { buildAudioAsset } from '#app/pages/video_editor/project/video_editor_audio_utils.ts'
import { changeToSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { PlumoRecord, RecordResponse } from '#packages/plumo_record/index.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import type { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { MediaSchema } from '#proto/gen/media_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

const { Record } = VideoEditorTrackType

type Recorded = Extract<RecordResponse, { msg: 'onStop' }>

/** Seconds. Shorter recordings are dropped, since they come from accidental taps. */
const kShortestTake = 0.1

interface VoiceTakeOptions {
  readonly recorder: PanelRecorder
  /** An AudioChangerType. */
  readonly changerId: number
  /** Called when the microphone has started. */
  readonly onStart: () => void
  /** Called when it stops: the button has been released, or the video has ended. */
  readonly onStop: () => void
}

/**
 * A recording of the user's voice, from the press of the button to the new sound on the timeline.
 */
export class VoiceTake {
  private readonly released = new ReplaySubject<undefined>(1)
  private isReleased = false
  private isDiscarded = false
  /** Whether the phone has ended the recording, such as for a call. */
  private isCutShort = false
  /** For how many seconds the app has seen it record. */
  private length = 0

  constructor(private readonly options: VoiceTakeOptions) {}

  /** Ends the recording, and keeps it. */
  release(): void {
    this.isReleased = true
    this.released.next(undefined)
  }

  /** Ends a running recording, and drops it. */
  discard(): void {
    if (this.isReleased) return
    this.isDiscarded = true
    this.release()
  }

  /**
   * Records from the playhead on, at most to the end of the video. Resolves with true if there is a
   * new recording. If not, the user has been told why, and the playhead is where it was.
   */
  async record(): Promise<boolean> {
    pauseHere()
    const project = videoEditorPageProjectWrapper()
    if (!project) return false
    const { currentTime } = videoEditorPageState()
    const start = changeToSDKTimeRange(currentTime, project)
    const isOpen = rememberProject()
    const placeholder = new RecordingPlaceholder(start)
    const room = maxDurationWithCurrentTime(currentTime, [], project)
    const released = firstValueFrom(this.released)
    const recording = this.options.recorder.record(released, (recorder) =>
      this.capture(recorder, placeholder, room),
    )
    let isPlaced = false
    try {
      await Promise.race([recording, released])
      // Already now, while the phone writes the file: what the user does next, such as undoing or
      // exporting, has to come after it.
      if (!this.isDiscarded) isPlaced = await this.place(recording, start, placeholder)
      await recording
      if (this.isDiscarded || !isOpen()) return false
      if (!isPlaced) showQToast('录音时间过短')
      else if (this.isCutShort) showQToast('录音已中断，之前的内容已保留')
    } catch (error) {
      QLog.e(`a recording has failed: ${error}`, 'video_editor_page')
      if (!this.isDiscarded) {
        reportFailure('VideoEditorRecordWidget', '_onStart', error)
        showQToast(failureText(error, '录音失败，请重试'))
      }
    } finally {
      if (!isPlaced) placeholder.rewind()
      placeholder.remove()
      const recorded = await recording.catch(() => undefined)
      if (recorded) unawaited(files.remove(recorded.path), 'removing a recorded file')
    }
    return isPlaced
  }

  /** Resolves with undefined if the button was released before anything was recorded. */
  private async capture(
    recorder: PlumoRecord,
    placeholder: RecordingPlaceholder,
    room: number,
  ): Promise<Recorded | undefined> {
    const answer = firstValueFrom(recorder.response)
    const outcome = firstValueFrom(
      recorder.response.pipe(filter((response) => response.msg !== 'onStart')),
    )
    recorder.start()
    const first = await Promise.race([answer, firstValueFrom(this.released)])
    if (first?.msg === 'onError') throw failedRecording(first)
    if (first) {
      this.options.onStart()
      placeholder.show()
      await this.lasting(room)
        .pipe(takeUntil(outcome))
        .forEach((seconds) => {
          this.length = seconds
          placeholder.grow(seconds)
        })
      this.isCutShort = !this.isReleased && this.length < room
      this.release()
    }
    recorder.stop()
    this.options.onStop()
    const end = await withTimeout(outcome, kRecorderTimeout)
    if (end.msg === 'onStop') return end
    // Phones have nothing to store after a very short press.
    if (end.failure || this.length > kShortestTake) throw failedRecording(end)
    return undefined
  }

  /** Replaces the placeholder by the recording. Resolves with false if there is none, or a short one. */
  private async place(
    recording: Promise<Recorded | undefined>,
    start: VideoEditorSDKTimeRange,
    placeholder: RecordingPlaceholder,
  ): Promise<boolean> {
    let key: TrackDisplayKey | undefined
    const add = async (open: VideoProjectWrapper) => {
      const recorded = await recording.catch(() => undefined)
      if (!recorded || (recorded.audioTimeLength || this.length) <= kShortestTake) return open
      const { path, audioTimeLength: mediaDuration } = recorded
      const file = create(MediaSchema, { path })
      const [media = file] = await saveMediaToApp([file], open.projectId, { addResID: true })
      const count = getAudioTypeList(open.audioAssets, Record).length
      const named = changed(media, { name: `录音${count + 1}` })
      const { changerId: changer } = this.options
      const sound = await buildAudioAsset(open, start, named, Record, { changer, mediaDuration })
      key = keyByType(Record, assetIdOf(sound))
      return updateData(changed(open, { audioAssets: [...open.audioAssets, sound] }))
    }
    await changeProject(add, { name: 'placeRecording', undoType: VideoEditorActionType.add })
    if (key && placeholder.isGrowing) selectElement(key)
    return key !== undefined
  }

  /** Emits the elapsed seconds in each frame of the screen, until the button is released. */
  private readonly lasting = (room: number) =>
    animationFrames().pipe(
      map(({ elapsed }) => Math.min(elapsed / 1000, room)),
      takeUntil(this.released),
      takeWhile((seconds) => seconds < room, true),
    )
}

const failedRecording = ({ failure }: { readonly failure: MediaFailure }) =>
  Object.assign(new Error('the phone has made no recording'), { failure })
