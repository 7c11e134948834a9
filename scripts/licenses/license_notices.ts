/**
 * Puts "licenses.txt" beside a built page: the notices of all packages whose code, pictures or fonts
 * the page ships, taken from the packages themselves.
 */

import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'
import { root } from '../run.js'

const read = (...path: string[]) => readFileSync(join(root, ...path), 'utf8').trim()

interface LicenseNotices {
  /** The plugin for the page and for its workers, which are bundled separately. */
  readonly collector: () => Plugin
  readonly writer: Plugin
}

interface OtherParts {
  /** Packages that the page shows something of without loading their code. */
  readonly packages?: readonly string[]
  /** Notices that lie in the project itself. */
  readonly notices?: readonly string[]
}

export function licenseNotices(others: OtherParts = {}): LicenseNotices {
  const packages = new Set(others.packages)
  const collector = (): Plugin => ({
    name: 'collect-licenses',
    generateBundle(_options, bundle) {
      for (const part of Object.values(bundle)) {
        if (part.type !== 'chunk') continue
        for (const id of part.moduleIds) {
          const name = /.*\/node_modules\/((?:@[^/]+\/)?[^/]+)\//.exec(id)?.[1]
          if (name) packages.add(name)
        }
      }
    },
  })
  const writer: Plugin = {
    name: 'write-licenses',
    generateBundle: {
      order: 'post',
      handler() {
        const own = (others.notices ?? []).map((path) => read(path))
        const notices = [...own, ...[...packages].sort().map(noticeOf)]
        const source = `${notices.join(`\n\n${'='.repeat(80)}\n\n`)}\n`
        this.emitFile({ type: 'asset', fileName: 'licenses.txt', source })
      },
    },
  }
  return { collector, writer }
}

function noticeOf(name: string): string {
  const folder = join('node_modules', name)
  const { version, license } = JSON.parse(read(folder, 'package.json'))
  const files = readdirSync(join(root, folder)).filter((file) => /^(licen[cs]e|notice)/i.test(file))
  const texts = [...files.map((file) => read(folder, file)), ...(additions[name]?.() ?? [])]
  if (texts.length === 0) throw new Error(`"${name}" has no license file: add its notice here`)
  return [`${name} ${version}, ${license}`, ...texts].join('\n\n')
}

const firstComment = (path: string) => /^(\/\/.*\n)+/.exec(read('node_modules', path))?.[0] ?? ''

/** Notices for packages that lack a license file of their own. */
const additions: Readonly<Record<string, () => readonly string[]>> = {
  '@bufbuild/protobuf': () => [
    firstComment('@bufbuild/protobuf/dist/esm/create.js'),
    firstComment('@bufbuild/protobuf/dist/esm/wire/varint.js'),
    read('scripts/licenses/Apache-2.0.txt'),
  ],
  '@mediabunny/aac-encoder': () => [
    `This package contains the AAC encoder of FFmpeg, Copyright (c) the FFmpeg developers, which is free
software under the GNU Lesser General Public License, version 2.1 or later. Its source code is at
https://github.com/FFmpeg/FFmpeg. The package tells how the encoder is built from it, so that you can
put another one in its place:`,
    read('node_modules/@mediabunny/aac-encoder/README.md').replace(/^.*?(?=^## Building)/ms, ''),
    read('scripts/licenses/LGPL-2.1.txt'),
  ],
  'signalsmith-stretch': () => ['Copyright Geraint Luff', read('scripts/licenses/MIT.txt')],
}
