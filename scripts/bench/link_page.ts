/** What the page does to measure the link; `link.ts` runs it in a browser. */

import { connectivityChannel } from '#platform/connectivity.ts'
import { filesChannel } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { socketLink } from '#platform/socket_link.ts'
import { ratio } from './ratio.ts'

const turns = 25

/** How many times longer the link takes than the barest way between the same two programs. */
export async function compare(path: string, echoAddress: string, downloadAddress: string) {
  const link = socketLink()
  const connectivity = hostService(connectivityChannel, link)
  const files = hostService(filesChannel, link)

  const echo = new WebSocket(echoAddress)
  echo.binaryType = 'arraybuffer'
  await new Promise((resolve) => echo.addEventListener('open', resolve))
  const message = new Uint8Array(40)

  return {
    roundTrip: await ratio(
      () => repeat(200, () => connectivity.current()),
      () =>
        repeat(200, () => {
          echo.send(message)
          return new Promise((resolve) => {
            echo.onmessage = resolve
          })
        }),
      turns,
    ),
    read: await ratio(
      () => files.read(path),
      async () => (await fetch(downloadAddress, { cache: 'no-store' })).arrayBuffer(),
      turns,
    ),
  }
}

async function repeat(count: number, run: () => Promise<unknown>): Promise<void> {
  for (let index = 0; index < count; index++) await run()
}
