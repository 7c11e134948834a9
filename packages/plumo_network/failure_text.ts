/** The texts for failures: for the user, and for the statistics. */

import type { NetworkFailure } from '#packages/plumo_network/interceptor.ts'

const kindTexts: Readonly<Partial<Record<NetworkFailure['kind'], string>>> = {
  cancelled: '请求取消',
  connectTimeout: '连接超时',
  sendTimeout: '请求超时',
  receiveTimeout: '响应超时',
  socket: '网络连接失败',
  noRoom: '存储空间不足',
}

const statusTexts: Readonly<Record<number, string>> = {
  400: '请求语法错误',
  401: '没有权限',
  403: '服务器拒绝执行',
  404: '无法连接服务器',
  405: '请求方法被禁止',
  500: '服务器内部错误',
  502: '无效的请求',
  503: '服务器挂了',
  505: '不支持HTTP协议请求',
}

export function failureText({ kind, reply, message }: NetworkFailure): string {
  const code = reply?.status ?? -1
  const text = reply ? (statusTexts[code] ?? reply.statusText) : (kindTexts[kind] ?? message)
  return `errorCode：${code}，MSG：${text}`
}
