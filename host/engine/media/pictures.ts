/** Draws the small pictures of the album. */

import type { HostLink } from '#platform/host_link.ts'

export function servePictures(_link: HostLink): void {}
