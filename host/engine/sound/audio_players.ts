import type { HostLink } from '#platform/host_link.ts'

export function serveAudioPlayers(_link: HostLink): void {}
