/** Reports on the template that the user is making a video from. */

import { produceReportEvent } from '#app/logger/produce_report/produce_report_util.ts'

let mv: { mvId?: string; id?: string; mvType?: string } = {}

/** Another template has been opened; `id` is new for each opening. */
export function initData(mvId: string, id: string, mvType: string): void {
  mv = { mvId, id, mvType }
}

export const reportVideoCrop = (mediaType: number) => report('mv_crop_video', 'start', mediaType)

export const reportReplace = (mediaType: number) => report('mv_replace', 'error', mediaType)

export const reportUpdateCropInfo = (step: 'start' | 'failed', mediaType: number) =>
  report('mv_update_crop', step, mediaType)

export const reportMvGenerateProcess = (step: 'transcode_suceess' | 'mv_preview') =>
  report('mv_generate_process', step)

function report(eventName: string, step: string, mediaType?: number): void {
  produceReportEvent(eventName, {
    ...(mediaType !== undefined && { media_type: String(mediaType) }),
    mv_id: mv.mvId,
    id: mv.id,
    step,
    mv_type: mv.mvType,
  })
}
