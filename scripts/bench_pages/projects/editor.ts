/** Speaks with the engine as the editor does. */

import type { MessageInitShape } from '@bufbuild/protobuf'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import type { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import { PlayStatusType, PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'
import { type ClipPostStatusRequest, VideoExportCallback } from '#proto/gen/video_export_pb.js'

export const editor = createRpcClient(VideoEditorChannel)

type Listener<Value> = (value: Value) => void
let onTime: Listener<number> = () => {}
let onEnd: Listener<void> = () => {}
let onExport: Listener<ClipPostStatusRequest> = () => {}
addService(PreviewCallbackChannel, {
  onPlayTimeUpdate: ({ time }) => onTime(time),
  onPlayStatusChanged({ status }) {
    if (status === PlayStatusType.End) onEnd()
  },
  onExportFinished() {},
})
addService(VideoExportCallback, {
  clipPostTaskStatus: (report) => onExport(report),
  clipPostTaskProgress() {},
})

/** As the editor asks for it on this screen. */
const width = Math.floor((innerWidth * devicePixelRatio * 9) / 16)
export const previewSize = { width, height: Math.floor(innerWidth * devicePixelRatio) }

type Project = MessageInitShape<typeof VideoEditorProjectSchema>

export function upright(project: Project): { videoEditorProject: Project } {
  const size = { projectOutputWidth: 720, projectOutputHeight: 1280 }
  return { videoEditorProject: { ...size, ...project } }
}

export function clipOf(id: number, assetPath: string, start: number, duration: number) {
  const clippedRange = { start, duration }
  return { assetId: BigInt(id), assetPath, clippedRange, assetSpeed: 1, volume: 1 }
}

/** Plays to the end; gives the times of all pictures that were drawn. */
export async function playToEnd(): Promise<number[]> {
  const times: number[] = []
  onTime = (time) => times.push(time)
  const ended = new Promise<void>((resolve) => {
    onEnd = resolve
  })
  await editor.play()
  await ended
  return times
}

/** Settles when the picture of that time has been drawn. */
export async function seek(time: number): Promise<void> {
  const drawn = new Promise<void>((resolve) => {
    onTime = (told) => {
      if (told === time) resolve()
    }
  })
  await editor.seekTo({ time })
  await drawn
}

/** Resolves when the film has been written. There is no upload. */
export async function exportFilm(project: Project): Promise<void> {
  const ended = new Promise((resolve) => {
    onExport = resolve
  })
  await editor.export({ project: upright(project) })
  await ended
}
