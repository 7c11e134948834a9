/*
 * Builds a new subtitle at a given time and appends it to the project's subtitles. The free room
 * is checked and measured in the user's time, and the resulting range is then converted to engine
 * time for storage. The text gets its wrapping width before its display size is updated. The given
 * project is left as it is; a changed one is returned.
 */
import { create } from '@bufbuild/protobuf'
import type { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { changeSubTitleMaxWidth } from '#app/pages/video_editor/project/edits/change_shape.ts'
import {
  createDefaultSubtitleAssetModel,
  updateDisplaySize,
} from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import { createTextSubtitleItem } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import {
  canAddAsset,
  maxDurationWithCurrentTime,
} from '#app/pages/video_editor/project/timeline_lookups.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changeToSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoAssetModelSchema } from '#proto/gen/saved_element_pb.js'
import { PMOffsetSchema } from '#proto/gen/saved_overlays_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Seconds. A subtitle is shorter if there is less room. */
const kSubtitleLength = 3

/**
 * Determines the width at which the text wraps.
 */
interface Frame {
  readonly scaleType: PhotoGenerateScaleType
  /** In logical pixels. */
  readonly screenWidth: number
}

/**
 * Adds a subtitle in the lower third of the frame. Returns the same project if there is no room.
 */
export function addSubtitle(
  project: VideoProjectWrapper,
  newId: bigint,
  time: VideoEditorUserTimeRange,
  { scaleType, screenWidth }: Frame,
): VideoProjectWrapper {
  const { subtitleAssets } = project
  // Callers can recognise a refusal by comparing the returned object with the one they passed.
  if (!canAddAsset(project, time, subtitleAssets)) return project
  const room = maxDurationWithCurrentTime(time, subtitleAssets, project)
  // With 1.2 seconds of room the subtitle lasts 1.2 seconds; with 10 it lasts 3.
  const range = userTimeRange(time.start, Math.min(kSubtitleLength, room))
  // Converted after shortening, because the room and the length limit are both in the user's time.
  const { start: startTime, duration } = changeToSDKTimeRange(range, project)
  const displayRange = { startTime, duration }
  const plain = createDefaultSubtitleAssetModel({ item: createTextSubtitleItem() })
  // The offset is a fraction of the frame: centred across, two thirds of the way down.
  // `displayRange` holds engine time, while `clipRange` starts at 0 and keeps the duration in the
  // user's time.
  const subtitle = changed(changeSubTitleMaxWidth(plain, scaleType, screenWidth), {
    offset: create(PMOffsetSchema, { dx: 0.5, dy: 2 / 3 }),
    base: create(PMVideoAssetModelSchema, {
      assetId: newId,
      duration,
      displayRange,
      clipRange: { startTime: 0, duration: range.duration },
      fixClipRange: displayRange,
    }),
  })
  return updateData(
    changed(project, { subtitleAssets: [...subtitleAssets, updateDisplaySize(subtitle)] }),
  )
}
