/** Keeps the last requests in memory, for a look into a running app. */

import type { HttpCall, HttpInterceptor } from '#packages/plumo_network/interceptor.ts'
import { writeJson } from '#toolkit/json_text.ts'

const mostRequests = 50
const secretFields = /token|password|smsCode|extraMap/i

class LoggedRequest {
  readonly time = new Date()

  constructor(
    readonly id: number,
    readonly url: string,
    private readonly sent: unknown,
  ) {}

  /** As JSON, without its secrets. */
  get body(): string {
    return writeJson(this.sent, (name, value) => (secretFields.test(name) ? '***' : value))
  }
}

export class LogPoolManager implements HttpInterceptor {
  static readonly instance = new LogPoolManager()

  /** The newest first. */
  readonly requests: LoggedRequest[] = []
  private lastId = 0

  async onRequest({ request, url }: HttpCall): Promise<undefined> {
    this.requests.unshift(new LoggedRequest(++this.lastId, url, request?.fields?.body))
    if (this.requests.length > mostRequests) this.requests.pop()
  }
}
