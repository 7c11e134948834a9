import type { HostLink } from '#platform/host_link.ts'

export function serveVideoPlayers(_link: HostLink): void {}
