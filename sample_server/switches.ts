/**
 * Fault injection: switches with which tests and users make the server slow, let it refuse calls or
 * drop connections, one path at a time.
 */

import { setTimeout as wait } from 'node:timers/promises'
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono } from 'hono'
import { callReply } from '#sample_server/calls.ts'
import { jsonResponse, parseJson } from '#sample_server/json.ts'
import { isFromOtherSite } from '#sample_server/other_sites.ts'

export interface Switch {
  readonly path: string
  /** Milliseconds before anything else happens. */
  readonly delay?: number
  /** Answers with a failure. */
  readonly refuse?: boolean
  /** Breaks the connection instead of answering. */
  readonly drop?: boolean
  /** Handles the request, and breaks the connection instead of replying. */
  readonly loseReply?: boolean
  /** Applies only to requests whose body has all of these fields. */
  readonly fields?: Readonly<Record<string, unknown>>
  /** The number of requests that it applies to; all of them when it is missing. */
  readonly times?: number
}

/** A site with routes that list and set the switches. All other requests pass the switches. */
export function switchSite(): Hono<{ Bindings: HttpBindings }> {
  const switches = new Map<string, Switch>()
  const site = new Hono<{ Bindings: HttpBindings }>()

  site.get('/_switches', () => jsonResponse([...switches.values()]))

  site.post('/_switches', async ({ req, json }) => {
    if (isFromOtherSite(req)) return json({ error: 'other sites may not switch' }, 403)
    const { path, ...effect } = parseJson(await req.text()) as Switch
    if (typeof path !== 'string') return json({ error: 'a switch needs a path' }, 400)
    if (effect.delay || effect.refuse || effect.drop || effect.loseReply)
      switches.set(path, { path, ...effect })
    else switches.delete(path)
    return jsonResponse([...switches.values()])
  })

  site.use(async (context, next) => {
    const { path } = context.req
    const found = switches.get(path)
    if (!found || !(await says(context.req.raw, found.fields))) return next()
    if (found.times === 1) switches.delete(path)
    else if (found.times) switches.set(path, { ...found, times: found.times - 1 })

    if (found.delay) await wait(found.delay, undefined, { ref: false })
    if (found.loseReply) await next()
    if (found.drop || found.loseReply) {
      context.env.outgoing.destroy()
      return RESPONSE_ALREADY_SENT
    }
    if (!found.refuse) return next()
    const isCall = context.req.method === 'POST'
    return isCall
      ? callReply(context, { result: 503, error_msg: '服务繁忙，请稍后再试' })
      : context.text('switched off', 503)
  })
  return site
}

async function says(request: Request, fields: Switch['fields']): Promise<boolean> {
  if (!fields) return true
  const body = Object(parseJson(await request.clone().text()))
  return Object.entries(fields).every(([name, value]) => body[name] === value)
}
