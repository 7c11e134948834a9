import { HttpFailure, type HttpFailureKind } from '#platform/http.ts'

const kindTexts: Readonly<Record<HttpFailureKind, string>> = {
  connectTimeout: '连接超时',
  sendTimeout: '发送超时',
  receiveTimeout: '等待响应超时',
  cancelled: '应用取消了请求',
  socket: '连接失败',
  noRoom: '存储空间不足',
  other: '请求失败',
}

/** The reason why a request got no reply, as a text for testers. */
export function failureText(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error)
  if (!(error instanceof HttpFailure)) return `${kindTexts.other}：${message}`
  const isRefused = error.kind === 'other' && /certificate/i.test(message)
  return `${isRefused ? '服务器的证书不被信任' : kindTexts[error.kind]}：${message}`
}
