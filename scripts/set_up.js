/** Makes what a fresh clone lacks, and makes again only what has become old since. */

import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { Obstacle, root, run } from './run.js'

/** Installs the packages of the lock file, unless just these are there. */
export async function installPackages() {
  expectNode()
  // Vite and Node misread the first three in a path, and PATH ends a path at the last.
  expectNoneInPath('#', '?', '*', delimiter)
  if (packagesAreInstalled() && (await databaseLoads())) return
  console.log('Installing packages; the first time this takes a minute or two …')
  const { succeeded, output } = await run(['npm', 'ci', '--no-audit', '--no-fund'])
  if (succeeded) return
  const isCompiling = /gyp ERR!/.test(output)
  // Compilation hands the path to a shell without quoting it.
  if (isCompiling) expectNoneInPath('(', ')', "'", '"', '`', '$')
  // There npm's own commands break at it, and no ready-made database is found.
  if (isCompiling && process.platform === 'win32') expectNoneInPath('&')
  console.error(output)
  throw new Obstacle(
    isCompiling
      ? 'A package could not be compiled: install Python 3 and a C++ toolchain (Debian: apt-get install build-essential python3) and start again.'
      : 'The packages could not be installed; npm says why above.',
  )
}

/** Other versions of Node start, and fail later with misleading errors. */
function expectNode() {
  const { engines } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'))
  const [ownMajor = 0, ownMinor = 0] = process.versions.node.split('.').map(Number)
  const fits = engines.node.split('||').some((/** @type {string} */ range) => {
    const [major = 0, minor = 0] = (range.match(/\d+/g) ?? []).map(Number)
    return ownMajor === major ? ownMinor >= minor : range.includes('>=') && ownMajor > major
  })
  if (fits) return
  const wanted = engines.node.replace('||', 'or')
  throw new Obstacle(`This needs Node ${wanted}; here is ${process.versions.node}.`)
}

/** @param {string[]} characters */
function expectNoneInPath(...characters) {
  const found = characters.find((character) => root.includes(character))
  if (!found) return
  throw new Obstacle(
    `The project cannot be set up in ${root}: rename the folder that has ${found} in its name.`,
  )
}

function packagesAreInstalled() {
  const installedList = join(root, 'node_modules/.package-lock.json')
  if (!existsSync(installedList)) return false
  const installed = readPackages(installedList)
  return Object.entries(readPackages(join(root, 'package-lock.json'))).every(
    ([path, { version, optional }]) =>
      path === '' || (path in installed ? installed[path]?.version === version : optional),
  )
}

/** The database is compiled when it is installed, and loads in that version of Node alone. */
async function databaseLoads() {
  try {
    const { default: Database } = await import('better-sqlite3')
    new Database(':memory:').close()
    return true
  } catch {
    return false
  }
}

/**
 * @param {string} lockFile
 * @returns {Record<string, { version: string, optional?: boolean }>}
 */
function readPackages(lockFile) {
  return JSON.parse(readFileSync(lockFile, 'utf8')).packages
}

/** Generates the code of the messages. */
export function generateMessages() {
  return make('proto/gen', ['proto', 'buf.gen.yaml'], 'Generating the messages', [
    'buf',
    'generate',
  ])
}

/** Builds the page that the device serves. */
export async function buildPage() {
  const sources = ['app', 'packages', 'toolkit', 'platform', 'proto', 'host', 'assets/configs']
  const settings = ['package-lock.json', 'vite.config.ts', 'scripts/licenses']
  const program = /** @type {const} */ (['vite', 'build'])
  await make('build/page', [...sources, ...settings], 'Building the page', program, readBuildFacts)
}

/** Builds the page with which testers look into the app from their desk. */
export function buildDebugPage() {
  const shared = 'packages/q_debug_tools/json_in_order.ts'
  const sources = ['debug_page', shared, 'package-lock.json', 'scripts/licenses']
  const program = /** @type {const} */ (['vite', 'build', 'debug_page'])
  return make('build/debug_page', sources, 'Building the page for testers', program)
}

/** The facts about the build that the app's debug tools show. */
async function readBuildFacts() {
  const commit = await run(['git', 'rev-parse', 'HEAD'])
  return {
    ...(commit.succeeded && { VITE_GIT_COMMIT: commit.output.trim() }),
    VITE_BUILD_TIME: likeUnixDate(new Date()),
  }
}

/**
 * In the form of the program "date", which Windows lacks: "Mon Jul 25 15:31:25 GMT+8 2022".
 * @param {Date} date
 */
function likeUnixDate(date) {
  const [weekday, month, day, year] = date.toDateString().split(' ')
  const [time] = date.toTimeString().split(' ')
  const zone = date.toLocaleTimeString('en-US', { timeZoneName: 'short' }).split(' ').at(-1)
  return [weekday, month, day?.replace(/^0/, ' '), time, zone, year].join(' ')
}

/**
 * Runs a program that fills a folder, unless the folder was made from the sources as they are now.
 * @param {string} folder
 * @param {readonly string[]} sources
 * @param {string} title
 * @param {readonly [string, ...string[]]} program
 * @param {() => Promise<Record<string, string>>} [readSettings] asked only when the program runs
 */
async function make(folder, sources, title, program, readSettings = async () => ({})) {
  const stamp = join(root, folder, '.made_from')
  const current = fingerprint(sources)
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === current) return
  console.log(`${title} …`)
  // Tests may build too, and would leave the slower development build behind.
  const settings = { ...(await readSettings()), NODE_ENV: 'production' }
  const { succeeded, output } = await run(program, { settings })
  if (!succeeded) {
    console.error(output)
    throw new Obstacle(`${title} failed; the reason stands above.`)
  }
  writeFileSync(stamp, current)
}

/**
 * Changes whenever a file is written, added or taken away. Tests and generated code do not count.
 * @param {readonly string[]} paths
 */
function fingerprint(paths) {
  const hash = createHash('sha1')
  const add = (/** @type {string} */ path) => {
    const info = statSync(join(root, path))
    if (!info.isDirectory()) hash.update(`${path} ${info.size} ${info.mtimeMs}\n`)
    else if (path !== 'proto/gen') {
      for (const name of readdirSync(join(root, path))) {
        if (!/\.test\.tsx?$/.test(name)) add(`${path}/${name}`)
      }
    }
  }
  paths.forEach(add)
  return hash.digest('hex')
}
