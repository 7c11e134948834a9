/*
 * Runs installPackages in a child process, inside a temporary copy of the scripts whose npm always
 * fails, and reads the message it prints. The tests compare that message for different folder
 * names and Node versions.
 */
import { spawnSync } from 'node:child_process'
import { copyFileSync, mkdirSync, mkdtempSync, realpathSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { root } from './run.js'

// Some systems name their temporary folder by a link.
const folder = realpathSync(mkdtempSync(join(tmpdir(), 'plumo-set-up-')))
afterAll(() => rmSync(folder, { recursive: true }))

/** What the set-up says in a folder of this name, where no package can be compiled. */
function setUpIn(name: string, node = process.versions.node): string {
  const project = join(folder, name)
  mkdirSync(join(project, 'scripts'), { recursive: true })
  for (const file of ['package.json', 'scripts/run.js', 'scripts/set_up.js']) {
    copyFileSync(join(root, file), join(project, file))
  }
  const npm = join(project, 'npm-cli.js')
  // Fails as node-gyp does when it cannot compile a package, whatever arguments it gets.
  writeFileSync(npm, 'console.log("gyp ERR!"); process.exit(1)')
  // Imports are hoisted: set_up.js loads before the version is replaced, so the replacement
  // reaches only what is read afterwards, when installPackages runs.
  const code = `
    Object.defineProperty(process, 'versions', { value: { node: '${node}' } })
    import { installPackages } from './scripts/set_up.js'
    await installPackages().catch(({ message }) => console.log(message))`
  const values = ['--input-type=module', '-e', code]
  const env = { ...process.env, npm_execpath: npm }
  return spawnSync(process.execPath, values, { cwd: project, env, encoding: 'utf8' }).stdout
}

test.each(['#1', 'films (copy)', "Li's films"])(
  'a path with "%s" is named as what is in the way',
  (name) => {
    expect(setUpIn(name)).toContain(`The project cannot be set up in ${join(folder, name)}`)
  },
)

test('elsewhere a package that cannot be compiled lacks a toolchain', () => {
  expect(setUpIn(process.platform === 'win32' ? 'films 片' : 'films & 片')).toContain(
    'install Python 3',
  )
})

// Being newer is not enough: 22.11.0 is refused although 20.19.0 is accepted.
test.each([
  ['20.18.3', false],
  ['20.19.0', true],
  ['22.11.0', false],
  ['24.0.0', true],
])('Node %s can start it: %s', (node, fits) => {
  // The npm above fails for an accepted version too, so the test looks for this one sentence and
  // not for success.
  expect(setUpIn('node', node).includes('This needs Node')).toBe(!fits)
})
