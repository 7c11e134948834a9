import type { Duplex } from 'node:stream'

/** Refuses a WebSocket handshake with a plain HTTP reply. */
export function refuseSocket(socket: Duplex, reason: string): void {
  socket.on('error', () => {}) // the client may have disconnected
  socket.once('finish', () => socket.destroy())
  socket.end(
    [
      'HTTP/1.1 403 Forbidden',
      'Connection: close',
      'Content-Type: text/plain',
      `Content-Length: ${reason.length}`,
      '',
      reason,
    ].join('\r\n'),
  )
}
