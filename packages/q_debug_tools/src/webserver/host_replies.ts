/**
 * Converts between the phone's messages about a request and the standard `Request` and `Response`.
 */

import type { IncomingRequest, OutgoingReply, UploadedFile } from '#platform/sockets.ts'

type HostBody = Pick<OutgoingReply, 'bodyFile' | 'stream'>

const hostBodies = new WeakMap<Response, HostBody>()

/**
 * A reply whose body does not pass through the page: the phone sends a file or a part of it, or
 * keeps the reply open for messages to the given stream. A beginning is sent before.
 */
export function hostReply(
  body: HostBody,
  init: ResponseInit,
  beginning: Uint8Array<ArrayBuffer> | null = null,
): Response {
  const response = new Response(beginning, init)
  hostBodies.set(response, body)
  return response
}

const uploads = new WeakMap<Request, readonly UploadedFile[]>()

/** The files of a form that the request has sent. */
export const uploadsOf = (request: Request): readonly UploadedFile[] => uploads.get(request) ?? []

/** Undefined where the request names no path of this server. */
export function standardRequest(request: IncomingRequest): Request | undefined {
  const { method, target, headers, body } = request
  if (!target.startsWith('/')) return undefined
  const hasBody = !['GET', 'HEAD'].includes(method)
  const standard = new Request(`http://debug${target}`, {
    method,
    headers: headers.map(([name, value]): [string, string] => [name, value]),
    body: hasBody ? new Uint8Array(body) : null,
  })
  uploads.set(standard, request.uploads)
  return standard
}

export async function outgoingReply(response: Response): Promise<OutgoingReply> {
  return {
    status: response.status,
    headers: [...response.headers],
    body: new Uint8Array(await response.arrayBuffer()),
    ...hostBodies.get(response),
  }
}
