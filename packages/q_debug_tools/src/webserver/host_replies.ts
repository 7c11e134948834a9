/**
 * Converts between the phone's messages about a request and the standard `Request` and `Response`.
 */

import {
  type IncomingRequest,
  type OutgoingReply,
  readBody,
  receiveFiles,
  type UploadedFile,
} from '#platform/sockets.ts'

type HostBody = Pick<OutgoingReply, 'bodyFile' | 'stream'>

const hostBodies = new WeakMap<Response, HostBody>()

/**
 * A reply whose body does not pass through the page: the phone sends a file or a part of it, or
 * keeps the reply open and sends the messages to the given stream. The first bytes can be given
 * here.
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

/** The uploaded files of a form. */
export const uploadsOf = (request: Request): readonly UploadedFile[] => uploads.get(request) ?? []

/** The request without its body. Undefined if its target is no path. */
export function standardRequest({ method, target, headers }: IncomingRequest): Request | undefined {
  if (!target.startsWith('/')) return undefined
  const pairs = headers.map(([name, value]): [string, string] => [name, value])
  return new Request(`http://debug${target}`, { method, headers: pairs })
}

/** Adds the body to the request. Uploaded files stay on the phone's disk. */
export async function withBody(
  head: Request,
  incoming: IncomingRequest,
  largest: number,
): Promise<Request> {
  if (['GET', 'HEAD'].includes(head.method)) return head
  return new Request(head, { body: new Uint8Array(await readBody(incoming, largest)) })
}

export async function withFiles(head: Request, incoming: IncomingRequest): Promise<Request> {
  uploads.set(head, await receiveFiles(incoming))
  return head
}

export async function outgoingReply(response: Response): Promise<OutgoingReply> {
  return {
    status: response.status,
    headers: [...response.headers],
    body: new Uint8Array(await response.arrayBuffer()),
    ...hostBodies.get(response),
  }
}
