/** Serves the gallery alone. */

import { join } from 'node:path'
import { mergeConfig } from 'vite'
import app from '../../../../vite.config.ts'

export default mergeConfig(app, {
  root: import.meta.dirname,
  // Separate from the cache of the app, whose server may run at the same time.
  cacheDir: join(import.meta.dirname, '../../../../node_modules/.vite/gallery'),
})
