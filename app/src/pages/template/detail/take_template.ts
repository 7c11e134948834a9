/** Takes the user from a template to the picker, after the share that unlocks it and the download. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { mvResourceChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { initData } from '#app/logger/produce_report/report_mv_edit.ts'
import { reportTemplate } from '#app/pages/template/detail/template_reports.ts'
import type { TemplateResource } from '#app/pages/template/detail/template_resource.ts'
import { gotoPhotoPick } from '#app/pages/template/template_video/util/page_skip_util.ts'
import { updateSelectedMvName } from '#app/redux/actions.ts'
import { failureText, reasonText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The preference with the path of the last used template. */
const lastTemplateKey = 'template_param_for_micro_movie'

const usualFailure = getString('vela_mv_detail_download_error')

/**
 * `isStillHere` tells whether the user still looks at the template. If not, no dialog or page
 * opens; the next tap continues.
 */
export async function takeTemplate(
  resource: TemplateResource,
  index: number,
  isStillHere: () => boolean,
): Promise<void> {
  const { template } = resource
  const path = await fetchTemplate(resource, isStillHere)
  if (!path) return
  reportTemplate('mv_download_succeed', template)
  if (!isStillHere()) return
  initData(template.id, crypto.randomUUID(), template.type)
  unawaited(SpUtil.putString(lastTemplateKey, path), 'keeping the last template')
  const facts = { photo_id: template.id, index }
  Logger.addClickEventLog(LogConstant.kActionClickProductVideosCard, facts)
  await gotoPhotoPick(path, template)
}

/** False if the user has left, or knows that there is no room. */
async function hasDeviceSpace(isStillHere: () => boolean): Promise<boolean> {
  try {
    const { value } = await mvResourceChannelApi.isDeviceSpaceEnough({})
    if (!isStillHere()) return false
    if (value) return true
    const event = 'device space not enough'
    Logger.addCaughtErrorLog(event, event, 'P2', 'DEVICE')
    showQToast(getString('vela_sd_storage_not_enough'))
  } catch (error) {
    QLog.w(`check device space error, ${error}`, 'TemplatePageViewDetail')
    Logger.addCaughtErrorLog('Device error', 'check device space error', 'P2', 'DEVICE')
    if (isStillHere()) showQToast(failureText(error, usualFailure))
  }
  return false
}

/** Undefined if the template could not be loaded, or is not needed any more. */
async function fetchTemplate(
  resource: TemplateResource,
  isStillHere: () => boolean,
): Promise<string | undefined> {
  const { template } = resource
  if (!(await hasDeviceSpace(isStillHere))) return undefined
  try {
    updateSelectedMvName(template.name ?? '')
    const outcome = await resource.get(() => reportTemplate('mv_download_click', template))
    if (outcome === 'refused') reportTemplate('mv_unlock_failed', template)
    if (typeof outcome !== 'object') return undefined
    if ('path' in outcome) return outcome.path
    reportTemplate('mv_download_failed', template)
    if (isStillHere()) showQToast(textOf(outcome.failure))
  } catch (error) {
    QLog.e(`the phone does not get the template ${template.id}: ${error}`)
    Logger.addCaughtErrorLog('Device error', String(error), 'P2', 'DEVICE')
    if (isStillHere()) showQToast(failureText(error, usualFailure))
  }
  return undefined
}

function textOf(failure: MediaFailure): string {
  const isLost = failure === MediaFailure.GONE || failure === MediaFailure.DAMAGED
  return isLost ? '模板已失效，请选择其他模板' : (reasonText(failure) ?? usualFailure)
}
