/**
 * Runs every check of the project, or only the tests in the files that are named, shows what failed, and
 * closes with the sum.
 */

import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installChromium } from './chromium.js'
import { run, tell } from './run.js'
import { buildDebugPage, buildPage, generateMessages, installPackages } from './set_up.js'
import './end_with_npm.js'

const files = process.argv.slice(2)
const sum = { passed: 0, failed: 0 }

try {
  await installPackages()
  await installChromium()
  await generateMessages()
  if (files.length === 0) {
    await check('Lint and format', ['biome', 'check'])
    await check('Types', ['tsc', '--noEmit'])
    await Promise.all([buildPage(), buildDebugPage()])
  }
  await runTests()
} catch (error) {
  tell(error)
  sum.failed++
}
console.log(`\n${sum.passed} passed, ${sum.failed} failed`)
process.exitCode = sum.failed ? 1 : 0

/**
 * @param {string} title
 * @param {readonly [string, ...string[]]} program
 */
async function check(title, program) {
  const { succeeded, output } = await run(program)
  console.log(succeeded ? `✓ ${title}` : `✗ ${title}\n\n${output}`)
  sum[succeeded ? 'passed' : 'failed']++
}

async function runTests() {
  const folder = mkdtempSync(join(tmpdir(), 'plumo-tests-'))
  const report = join(folder, 'report.json')
  try {
    const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${report}`]
    // Several files, or a folder, keep the machine busy.
    const isOneFile = files.length === 1 && /\.tsx?$/.test(files[0] ?? '')
    const settings = { PLUMO_FAIL_SOON: isOneFile ? '1' : '' }
    const program = /** @type {const} */ (['vitest', 'run', ...reporters, ...files])
    const { succeeded } = await run(program, { show: true, settings })
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
    sum.passed += numPassedTests
    // A file that cannot be loaded, or an error outside any test, fails the run without a test.
    sum.failed += succeeded ? 0 : Math.max(numFailedTests, 1)
  } finally {
    rmSync(folder, { recursive: true })
  }
}
