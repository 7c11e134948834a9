/** Opens media for the editor and draws stills of a project. */

import type { HostLink } from '#platform/host_link.ts'

export function serveRenderLibrary(_link: HostLink): void {}
