import type { Params } from '#app/logger/event_record.ts'
import { produceReportEvent } from '#app/logger/produce_report/produce_report_util.ts'
import type { MvInfo } from '#app/model/mv_info.ts'

/** Records a step on the way from a template to a video. */
export function reportTemplate(event: string, { id, type }: MvInfo, more: Params = {}): void {
  produceReportEvent(event, { ...more, mv_id: id, mv_type: type })
}
