/** Answers the app's performance monitors. */

import { existsSync, readFileSync } from 'node:fs'
import { freemem, totalmem } from 'node:os'
import type { DeviceService } from '#host/device/device_context.ts'
import { serveBridge } from '#platform/bridge.ts'
import { toJson } from '#platform/channel_contract.ts'
import {
  frameProbeChannel,
  type MemoryInfo,
  memoryProbeChannel,
} from '#platform/performance_probes.ts'

/** Frames per second. */
export const refreshRate = 60

export const serveProbes: DeviceService = (_context, link) => {
  serveBridge(frameProbeChannel, link, { getRefreshRate: () => refreshRate })
  serveBridge(memoryProbeChannel, link, {
    getCurrentMemoryInfoAsync: () => toJson(memoryInfo()),
  })
}

/** Sizes in kilobytes, as on a phone; the process of the device stands for the app's. */
function memoryInfo(): MemoryInfo {
  const time = Date.now()
  const { rss, heapTotal, external } = process.memoryUsage()
  const sizes = {
    vss: addressSpace() ?? rss,
    rss,
    pss: rss,
    javaHeap: heapTotal,
    nativePss: external,
    otherPss: Math.max(0, rss - heapTotal - external),
    availableMemorySize: freemem(),
    totalMemorySize: totalmem(),
  }
  const kilobytes = Object.entries(sizes).map(([name, size]) => [name, Math.round(size / 1024)])
  return { ...Object.fromEntries(kilobytes), unit: 'kB', time, duration: Date.now() - time }
}

/** The size of the virtual memory in bytes; null except on Linux. */
function addressSpace(): number | null {
  const status = '/proc/self/status'
  const found = existsSync(status) && /VmSize:\s+(\d+) kB/.exec(readFileSync(status, 'utf8'))
  return found ? Number(found[1]) * 1024 : null
}
