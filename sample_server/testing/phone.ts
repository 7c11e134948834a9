/** A phone for tests: it calls the server by the product's host names, signs, and keeps cookies. */

import { createHmac } from 'node:crypto'
import { once } from 'node:events'
import { type IncomingMessage, request } from 'node:http'
import { text } from 'node:stream/consumers'
import { parseJson, writeJson } from '#sample_server/json.ts'

export interface Reply {
  readonly result: number
  readonly error_msg?: string
  // biome-ignore lint/suspicious/noExplicitAny: a test says in its expectations what should be here
  readonly [key: string]: any
}

/** By the first part of the path. */
const hosts: Readonly<Record<string, string>> = {
  pass: 'id.plumo.example',
  rooms: 'live.plumo.example',
}

export class Phone {
  cookies: Record<string, string> = {}

  constructor(
    private readonly origin: string,
    private readonly signKey: string,
  ) {}

  /** Calls an endpoint of the API, of the passport host ("/pass/") or of the live rooms ("/rooms/"). */
  async call(path: string, fields: object = {}): Promise<Reply> {
    const body = writeJson(fields)
    return this.send(path, body, { signature: this.sign(`qtimestamp=1&json=${body}`) })
  }

  sign(input: string): string {
    return createHmac('sha256', this.signKey).update(input).digest('hex')
  }

  async send(
    path: string,
    body: string,
    { signature, query = 'qtimestamp=1' }: { signature: string; query?: string },
  ): Promise<Reply> {
    const call = request(`${this.origin}${path}?${query}`, {
      method: 'POST',
      headers: {
        host: hosts[path.split('/')[1] ?? ''] ?? 'api.plumo.example',
        'content-type': 'application/json',
        qsign: signature,
        cookie: Object.entries(this.cookies)
          .map(([name, value]) => `${name}=${value}`)
          .join('; '),
      },
    }).end(body)
    const [reply] = (await once(call, 'response')) as [IncomingMessage]
    const { statusCode, headers } = reply
    if (statusCode !== 200 || headers['content-type'] !== 'application/json; charset=utf-8') {
      throw new Error(`${path} answers ${statusCode} with ${headers['content-type']}`)
    }
    return parseJson(await text(reply)) as Reply
  }

  /** Logs in and carries the session from then on, as the app does. */
  async logIn(digit: number): Promise<Reply> {
    const reply = await this.call('/pass/brindle/email/loginAccount', {
      account: `1380000000${digit}`,
      password: `plumo-${digit}`,
    })
    this.carry(reply)
    return reply
  }

  carry(login: Reply): void {
    this.cookies = {
      userId: String(login.userId),
      'brindle.lumex_st': login['brindle.lumex_st'],
    }
  }
}
