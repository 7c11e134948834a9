import { readdirSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'
import { licenseNotices } from './scripts/licenses/license_notices.ts'

const root = import.meta.dirname
/** The address of the project's files while Vite serves them. */
const projectAddress = `/@fs${pathToFileURL(root).pathname}`
const pageFolder = join(root, 'build/page')
const codeFolder = join(pageFolder, 'code')
const shownFolders = [
  'app',
  'assets',
  'host',
  'node_modules',
  'packages',
  'platform',
  'proto',
  'toolkit',
]

const licenses = licenseNotices({
  // The pictures have been drawn with its icons.
  packages: ['lucide-static'],
  notices: ['assets/fonts/LICENSE.txt'],
})

/** Found only while the page runs, as those of its workers are, a package would reload it. */
export const optimizeDeps = {
  include: [
    '@bufbuild/protobuf',
    '@bufbuild/protobuf/codegenv2',
    '@mediabunny/aac-encoder',
    '@noble/hashes/hmac.js',
    '@noble/hashes/legacy.js',
    '@noble/hashes/sha2.js',
    '@noble/hashes/utils.js',
    '@shiguredo/rnnoise-wasm',
    '@zumer/snapdom',
    'hono',
    'hono/utils/mime',
    'image-size',
    'lossless-json',
    'mediabunny',
    'react',
    'react-dom',
    'react-dom/client',
    'react/jsx-dev-runtime',
    'redux',
    'rxjs',
    'signalsmith-stretch',
    'tough-cookie',
  ],
}

export default defineConfig({
  root: join(root, 'host/page'),
  publicDir: false,
  worker: { format: 'es', plugins: () => [licenses.collector()] },
  plugins: [
    react(),
    percentSigns(),
    assets(),
    earlierBuilds(),
    licenses.collector(),
    licenses.writer,
  ],
  server: {
    cors: false,
    // Not the whole project, which may hold the phone's data too.
    fs: { allow: shownFolders.map((name) => join(root, name)) },
  },
  optimizeDeps,
  build: {
    outDir: pageFolder,
    emptyOutDir: false,
    // At "assets" the app finds its own pictures, under the names that it gives them.
    assetsDir: 'code',
    target: 'es2023',
    reportCompressedSize: false,
  },
})

/** Shows the folder "assets" below "/assets/", as it is. */
function assets(): Plugin {
  return {
    name: 'assets',
    configureServer({ middlewares }) {
      middlewares.use((request, _response, next) => {
        if (request.url?.startsWith('/assets/')) request.url = projectAddress + request.url
        next()
      })
    },
  }
}

/** Escapes each "%" in the project's path, which Vite forgets in the addresses that it writes. */
function percentSigns(): Plugin {
  const written = projectAddress.replaceAll('%25', '%')
  return {
    name: 'percent-signs',
    configureServer({ middlewares }) {
      middlewares.use((request, _response, next) => {
        request.url = request.url?.replace(written, () => projectAddress)
        next()
      })
    },
  }
}

/** Keeps what earlier builds wrote for a day: a page that is open may still ask for parts of its own. */
function earlierBuilds(): Plugin {
  const day = 24 * 60 * 60 * 1000
  return {
    name: 'earlier-builds',
    writeBundle() {
      for (const name of readdirSync(codeFolder)) {
        const file = join(codeFolder, name)
        if (Date.now() - statSync(file).mtimeMs > day) rmSync(file)
      }
    },
  }
}
