import type { HostLink } from '#platform/host_link.ts'

export function serveFramePlayers(_link: HostLink): void {}
