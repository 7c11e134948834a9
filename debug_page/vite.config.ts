/** Builds the page into few files, since each of them is transferred through the app. */

import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { licenseNotices } from '../scripts/licenses/license_notices.ts'

const licenses = licenseNotices()

export default defineConfig({
  base: './',
  publicDir: false,
  plugins: [react(), licenses.collector(), licenses.writer],
  build: {
    outDir: join(import.meta.dirname, '../build/debug_page'),
    emptyOutDir: true,
    // The web server treats paths that begin with "api" or "ws" as calls.
    assetsDir: 'code',
    target: 'es2023',
    reportCompressedSize: false,
  },
})
