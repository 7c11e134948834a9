import { settings } from '#app/config/settings.ts'

/** Of a file that the app's own lists name by its path on the static server, or by a whole address. */
export const staticAddress = (path: string): string => new URL(path, settings.staticBaseUrl).href
