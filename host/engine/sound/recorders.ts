import type { HostLink } from '#platform/host_link.ts'

export function serveRecorders(_link: HostLink): void {}
