import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { permissions } from '#platform/permissions.ts'

/** Whether the app may record. Asks the user if that is still open. */
export async function mayRecord(): Promise<boolean> {
  if (deviceInfo().platform === 'ios') {
    const { status } = await platformApiChannelApi.enableRecord({})
    if (!status) tellRefusal()
    return status
  }
  const before = await permissions.status('microphone')
  if (before === 'granted') return true
  if ((await permissions.request('microphone')) === 'granted') return true
  // In this state the phone shows no question, so the app must tell the user.
  if (before === 'permanentlyDenied') tellRefusal()
  return false
}

const tellRefusal = () => showQToast('请在设置页开启录音功能')
