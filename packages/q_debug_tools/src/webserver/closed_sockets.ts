/** Notifies the owners of sockets and open replies when one of them has been closed. */

const listeners = new Map<string, () => void>()

export function whenClosed(socket: string, listener: () => void): void {
  listeners.set(socket, listener)
}

export function tellClosed(socket: string): void {
  listeners.get(socket)?.()
  listeners.delete(socket)
}
