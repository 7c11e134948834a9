import { settings } from '#app/config/settings.ts'

/**
 * The address of a file that the app's own lists name by a path on the static server, or by a URL.
 */
export const staticAddress = (path: string): string => new URL(path, settings.staticBaseUrl).href
