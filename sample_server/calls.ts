/** The common part of all API calls: a signature, JSON both ways, and one envelope for replies. */

import { type Context, Hono } from 'hono'
import { getCookie } from 'hono/cookie'
import { type User, users } from '#sample_server/accounts.ts'
import { jsonWithAddresses } from '#sample_server/addresses.ts'
import { numberOf } from '#sample_server/ids.ts'
import { parseJson } from '#sample_server/json.ts'
import { isSigned } from '#sample_server/signature.ts'
import { readToken } from '#sample_server/tokens.ts'
import type { World } from '#sample_server/world.ts'

export interface Call {
  readonly fields: Readonly<Record<string, unknown>>
  readonly cookies: Readonly<Partial<Record<string, string>>>
  /** Who is logged in on the phone. */
  readonly user: User | null
  readonly world: World
}

/** Gives the data of the reply, or throws a refusal. */
export type Endpoint = (call: Call) => object | Promise<object>
export type Endpoints = Readonly<Record<`/${string}`, Endpoint>>

/** A reply that says no: its result, a text for the user, and whatever else the app needs. */
export class Refusal extends Error {
  constructor(
    readonly result: number,
    message: string,
    readonly details: object = {},
  ) {
    super(message)
  }
}

export const serviceCookie = 'brindle.lumex_st'

export function signedIn({ user }: Call): User {
  if (!user) throw new Refusal(401, '请先登录')
  return user
}

export function numberField({ fields }: Call, name: string, otherwise?: number): number {
  const value = fields[name] || otherwise // an empty text counts as missing
  const number = typeof value === 'string' ? Number(value) : value
  if (typeof number === 'number' && Number.isSafeInteger(number)) return number
  throw new Refusal(400, `参数错误：${name}`)
}

/** The number of what the id in a field stands for. */
export function idField({ fields }: Call, name: string, otherwise?: number): number {
  const number = numberOf(fields[name] || otherwise)
  if (number === null) throw new Refusal(400, `参数错误：${name}`)
  return number
}

export function textField({ fields }: Call, name: string): string {
  const value = fields[name]
  return typeof value === 'string' ? value : ''
}

export function listField({ fields }: Call, name: string): readonly unknown[] {
  const value = fields[name]
  if (!Array.isArray(value)) throw new Refusal(400, `参数错误：${name}`)
  return value
}

type CallResult = Readonly<Record<string, unknown>> & { readonly result: number }

export const callReply = (context: Context, reply: CallResult, origin = '') =>
  context.body(jsonWithAddresses(reply, origin), 200, {
    // The phone keeps copies only of replies with exactly this type.
    'content-type': 'application/json; charset=utf-8',
  })

const secretFields = /token|password|smsCode|extraMap/i

/** Serves the endpoints; the envelope says where their data go in a good reply. */
export function answerCalls(
  endpoints: Endpoints,
  envelope: (data: object) => object,
  world: World,
): Hono {
  const site = new Hono()
  for (const [path, endpoint] of Object.entries(endpoints)) {
    site.post(path, async (context) => {
      const { req } = context
      const body = await req.text()
      const cookies = getCookie(context)
      const signature = req.header('qsign') ?? ''
      let fields = {}
      let reply: CallResult
      try {
        const query = new URL(req.url).searchParams
        if (!isSigned({ query, body, signature }, world.signKey)) {
          throw new Refusal(403, '签名错误')
        }
        fields = readFields(body)
        const user = userOf(cookies, world)
        // An ended login is refused even where none is needed, except by the passport service.
        if (!user && cookies[serviceCookie] && !path.startsWith('/pass/')) {
          throw new Refusal(401, '登录已失效')
        }
        reply = { result: 1, ...envelope(await endpoint({ fields, cookies, user, world })) }
        world.save()
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        reply = { result: error.result, error_msg: error.message, ...error.details }
      }
      world.finishedCalls.push({
        time: Date.now(),
        path,
        fields: Object.fromEntries(
          Object.entries(fields).filter(([name]) => !secretFields.test(name)),
        ),
        result: reply.result,
      })
      if (world.finishedCalls.length > 500) world.finishedCalls.shift()
      return callReply(context, reply, world.origin)
    })
  }
  return site
}

function readFields(body: string): Record<string, unknown> {
  try {
    const fields = parseJson(body)
    if (typeof fields === 'object' && fields && !Array.isArray(fields)) return { ...fields }
  } catch {
    // refused below
  }
  throw new Refusal(400, '请求格式错误')
}

function userOf(cookies: Call['cookies'], world: World): User | null {
  const token = readToken(world.memory, 'service', cookies[serviceCookie])
  if (!token || numberOf(cookies.userId) !== token.userId) return null
  return users.find(({ id }) => id === token.userId) ?? null
}
