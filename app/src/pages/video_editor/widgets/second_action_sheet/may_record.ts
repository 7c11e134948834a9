import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { permissions } from '#platform/permissions.ts'

/** Whether the user lets the app record; asks where that is still open. */
export async function mayRecord(): Promise<boolean> {
  if (deviceInfo().platform === 'ios') {
    const { status } = await platformApiChannelApi.enableRecord({})
    if (!status) showQToast('请在设置页开启录音功能')
    return status
  }
  return (
    (await permissions.status('microphone')) === 'granted' ||
    (await permissions.request('microphone')) === 'granted'
  )
}
