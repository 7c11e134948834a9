/*
 * Pairs each element of the project with the engine asset from the last conversion and hands both
 * to the converter of its kind. Clips are converted on their own, while the other converters also
 * get the project, since a bound element takes its time from a clip. The results go into a copy,
 * so callers have to go on with the returned project.
 */
import { create } from '@bufbuild/protobuf'
import { engineAudio } from '#app/pages/video_editor/project/engine_audio.ts'
import { engineClip } from '#app/pages/video_editor/project/engine_clip.ts'
import {
  engineAnimatedOverlay,
  engineSubtitle,
} from '#app/pages/video_editor/project/engine_overlays.ts'
import { changed } from '#proto/changed.ts'
import type { AE2EffectTimeline } from '#proto/gen/engine/effects_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import type { PMVideoAssetModel } from '#proto/gen/saved_element_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Rebuilds the engine's view of the project. Elements are matched by their ids, and engine fields
 * that the app does not know are kept.
 */
export function withEngineProject(
  project: VideoProjectWrapper,
  ae2Effects: AE2EffectTimeline | undefined,
): VideoProjectWrapper {
  const before = project.videoEditorProject ?? create(VideoEditorProjectSchema)
  const clips = byId(before.trackAssets)
  const sounds = byId(before.audioAssets)
  const subtitles = byId(before.subAssets)
  const overlays = byId(before.animatedSubAssets)
  // The lists follow the app's elements in number and order, so engine assets without an element
  // drop out. Other fields, such as the margin colour, come through from `before`.
  return changed(project, {
    videoEditorProject: changed(before, {
      trackAssets: project.trackAssets.map((clip) => engineClip(clip, clips(clip))),
      audioAssets: project.audioAssets.map((audio) => engineAudio(audio, sounds(audio), project)),
      subAssets: project.subtitleAssets.map((subtitle) =>
        engineSubtitle(subtitle, subtitles(subtitle), project),
      ),
      animatedSubAssets: project.animatedSubAssets.map((overlay) =>
        engineAnimatedOverlay(overlay, overlays(overlay), project),
      ),
      ae2Effects,
      pitchShifts: project.isPitchShifts,
      transitionHead: project.transitionParam,
      projectOutputWidth: project.videoWidth,
      projectOutputHeight: project.videoHeight,
    }),
  })
}

function byId<Asset extends { readonly assetId: bigint }>(assets: readonly Asset[]) {
  // If several assets share an id, the last one is found.
  const found = new Map(assets.map((asset) => [asset.assetId, asset]))
  // An element without a base has no id to look up and is converted as new.
  return ({ base }: { readonly base?: PMVideoAssetModel | undefined }) =>
    base && found.get(base.assetId)
}
