import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as HttpService from '#app/service/network/http_service.ts'

/** The server's token for the upload of a video; undefined after a failure, which is told. */
export async function requestUploadSession(): Promise<string | undefined> {
  const { data, failure } = await HttpService.requestVideoUploadToken()
  if (!failure) return data
  showQToast(failure.offline ? '网络状况异常,请检查网络' : failure.message)
  return undefined
}
