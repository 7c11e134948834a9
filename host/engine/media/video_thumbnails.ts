/** Single frames of films for the editor's time strips. */

import type { HostLink } from '#platform/host_link.ts'

export function serveVideoThumbnails(_link: HostLink): void {}
