/** The base of the route handlers, each for one prefix, and the format of all JSON replies. */

import { Hono } from 'hono'
import { type JsonMap, mapOf } from '#toolkit/json_reader.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'

/** New handlers are created at each start of the server. */
export abstract class AbsAppHandler {
  /** Its paths begin after the prefix, and are matched without decoding them. */
  protected readonly router: Hono

  constructor(readonly prefix: `/${string}/`) {
    this.router = new Hono({ getPath: ({ url }) => pathOf(url).slice(prefix.length - 1) })
    this.router.notFound(() => new Response(null, { headers: { [unanswered]: '' } }))
    this.router.onError((error) => {
      throw error
    })
  }

  /** Undefined if the handler has no route for the request; another handler may have one. */
  async answer(request: Request): Promise<Response | undefined> {
    const response = await this.router.fetch(request)
    return response.headers.has(unanswered) ? undefined : response
  }

  /** Whether the handler accepts a WebSocket with that path after its prefix. */
  openSocket(_socket: string, _path: string): boolean {
    return false
  }

  /** Called when the server stops. Ends timers and listeners. */
  dispose(): void {}
}

const unanswered = 'x-unanswered'

export const pathOf = (url: string): string => new URL(url).pathname

export const ok = (data?: unknown): Response => reply(data, 200, 'success')
export const error = (message: string): Response => reply(null, 500, message)
export const notFound = (message = 'Not Found'): Response => reply(null, 404, message)

/** The reply to a call with a PIN after too many wrong ones. */
export const tooManyTries = (): Response =>
  reply(null, 429, 'PIN 错误次数过多，请 10 分钟后再试，或在手机上重新打开“Web服务”')

/** The code is also the HTTP status. Throws if the data cannot be converted to JSON. */
export function reply(data: unknown, code: number, message: string): Response {
  return new Response(writeJson({ data: data ?? null, message, code }), {
    status: code,
    headers: {
      'Access-Control-Allow-Origin': '*',
      'Access-Control-Allow-Headers': 'Pin, Content-Type',
      'Content-Type': 'application/json; charset=utf-8',
    },
  })
}

/** The JSON object in the body of a request. Rejects for anything else. */
export const jsonBody = async (request: Request): Promise<JsonMap> =>
  mapOf(parseJson(await request.text()))

export const messageOf = (failure: unknown): string =>
  failure instanceof Error ? failure.message : String(failure)
