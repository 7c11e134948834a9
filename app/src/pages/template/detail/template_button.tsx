/**
 * Makes a video from a template: asks for the share that unlocks it, downloads it, opens the
 * picker.
 */

import { useEffect, useState } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { mvResourceChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { initData } from '#app/logger/produce_report/report_mv_edit.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import styles from '#app/pages/template/detail/template_button.module.css'
import { reportTemplate } from '#app/pages/template/detail/template_reports.ts'
import {
  TemplateResource,
  type TemplateState,
} from '#app/pages/template/detail/template_resource.ts'
import { gotoPhotoPick } from '#app/pages/template/template_video/util/page_skip_util.ts'
import { updateSelectedMvName } from '#app/redux/actions.ts'
import { failureText, reasonText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import type { Pager } from '#toolkit/pager.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The preference with the path of the last used template. */
const lastTemplateKey = 'template_param_for_micro_movie'

const usualFailure = getString('vela_mv_detail_download_error')

interface TemplateButtonProps {
  template: MvInfo
  index: number
  pager: Pager
}

export function TemplateButton({ template, index, pager }: TemplateButtonProps) {
  const { isInFront } = useRoute()
  const [resource] = useState(() => new TemplateResource(template))
  useEffect(() => () => resource.dispose(), [resource])
  const state = useNotifier(resource.state)

  /**
   * Whether the user still looks at the template. If not, no dialog or page opens; the next tap
   * continues.
   */
  const isStillHere = () => isInFront() && !pager.isMoving && pager.settled.value === index

  /** Undefined if the template could not be loaded, or is not needed any more. */
  const fetch = async () => {
    try {
      const { value } = await mvResourceChannelApi.isDeviceSpaceEnough({})
      if (!isStillHere()) return undefined
      if (!value) {
        Logger.addCaughtErrorLog(
          'device space not enough',
          'device space not enough',
          'P2',
          'DEVICE',
        )
        showQToast(getString('vela_sd_storage_not_enough'))
        return undefined
      }
      updateSelectedMvName(template.name ?? '')
      const outcome = await resource.get(() => reportTemplate('mv_download_click', template))
      if (outcome === 'refused') reportTemplate('mv_unlock_failed', template)
      if (typeof outcome !== 'object') return undefined
      if ('path' in outcome) return outcome.path
      reportTemplate('mv_download_failed', template)
      if (isStillHere()) showQToast(textOf(outcome.failure))
    } catch (error) {
      QLog.e(`the phone does not get the template ${template.id}: ${error}`)
      Logger.addCaughtErrorLog('Device error', 'check device space error', 'P2', 'DEVICE')
      if (isStillHere()) showQToast(failureText(error, usualFailure))
    }
    return undefined
  }
  const takeToPicker = async (path: string) => {
    reportTemplate('mv_download_succeed', template)
    if (!isStillHere()) return
    initData(template.id, crypto.randomUUID(), template.type)
    unawaited(SpUtil.putString(lastTemplateKey, path), 'keeping the last template')
    const facts = { photo_id: template.id, index }
    Logger.addClickEventLog(LogConstant.kActionClickProductVideosCard, facts)
    await gotoPhotoPick(path, template)
  }
  // On a slow phone, a second tap would open a second picker.
  const [uses] = useState(() => new SingleRun())
  const use = async () => {
    const path = await fetch()
    if (path) await takeToPicker(path)
  }

  return (
    <button
      type="button"
      className={styles.button}
      data-kind={state.kind}
      style={
        { '--progress': state.kind === 'fetching' ? state.progress : 1 } as React.CSSProperties
      }
      onClick={() => unawaited(uses.run(use), 'using a template')}
    >
      {textFor(state)}
    </button>
  )
}

function textOf(failure: MediaFailure): string {
  const isLost = failure === MediaFailure.GONE || failure === MediaFailure.DAMAGED
  return isLost ? '模板已失效，请选择其他模板' : (reasonText(failure) ?? usualFailure)
}

function textFor(state: TemplateState): string {
  if (state.kind === 'locked') return getString('vela_mv_unlocked_template')
  if (state.kind === 'unlocked') return getString('vela_mv_detail_download_text')
  return `${getString('vela_mv_detail_downloading')} ${Math.trunc(state.progress * 100)}%`
}
