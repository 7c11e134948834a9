/** Keeps the last requests in memory, for a look into a running app. */

import type { HttpCall, HttpInterceptor } from '#packages/plumo_network/interceptor.ts'

interface LoggedRequest {
  readonly id: number
  readonly time: Date
  readonly url: string
  readonly body: string | undefined
}

const mostRequests = 50
const secretFields = /token|password|smsCode|extraMap/i

export class LogPoolManager implements HttpInterceptor {
  static readonly instance = new LogPoolManager()

  /** The newest first. */
  readonly requests: LoggedRequest[] = []
  private lastId = 0

  async onRequest({ request, url }: HttpCall): Promise<undefined> {
    const body = JSON.stringify(request?.fields?.body, (name, value) =>
      secretFields.test(name) ? '***' : value,
    )
    this.requests.unshift({ id: ++this.lastId, time: new Date(), url, body })
    if (this.requests.length > mostRequests) this.requests.pop()
  }
}
