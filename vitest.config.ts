import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { tsImport } from 'tsx/esm/api'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { chromiumPath } from './scripts/chromium.js'
import { optimizeDeps } from './vite.config.ts'

/** In milliseconds; set when somebody runs a single file, and is there to see it fail. */
const patience = process.env.PLUMO_FAIL_SOON ? 15_000 : undefined

export default defineConfig({
  plugins: [react()],
  test: {
    silent: 'passed-only',
    // A busy machine may take its time; only what never happens fails.
    testTimeout: 180_000,
    hookTimeout: 180_000,
    expect: { poll: { timeout: patience ?? 60_000 } },
    browser: { connectTimeout: 180_000 },
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          include: ['**/*.test.ts'],
          exclude: ['**/node_modules/**', 'build/**', 'e2e/**'],
          environment: 'node',
        },
      },
      {
        extends: true,
        plugins: [phoneForPages()],
        optimizeDeps,
        test: {
          name: 'browser',
          include: ['**/*.browser.test.tsx'],
          // The colours that every page of the app finds, and a screen that stands still.
          setupFiles: [
            'app/src/components/standard/palette.css',
            'toolkit/testing/still_screen.ts',
          ],
          exclude: ['**/node_modules/**', 'build/**'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              ...(patience && { actionTimeout: patience }),
              launchOptions: {
                executablePath: chromiumPath() ?? 'chromium',
                // A microphone that beeps, and a user who allows it.
                args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
              },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          include: ['e2e/**/*.test.ts'],
          environment: 'node',
          fileParallelism: false,
          // The walks have the machine to themselves, after all other tests.
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})

/** Pages under test find the real device at their own address. */
function phoneForPages(): Plugin {
  return {
    name: 'phone-for-pages',
    async configureServer(server) {
      const { servePhone } = await tsImport('./host/testing/phone_for_pages.ts', import.meta.url)
      servePhone(server)
    },
  }
}
