/** Tells those who keep sockets and open replies when one has ended. */

const listeners = new Map<string, () => void>()

export function whenClosed(socket: string, listener: () => void): void {
  listeners.set(socket, listener)
}

export function tellClosed(socket: string): void {
  listeners.get(socket)?.()
  listeners.delete(socket)
}
