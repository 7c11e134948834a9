import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { expect, test } from 'vitest'

const command = `node --import ./scripts/end_with_npm.js -e "console.log('started'); setTimeout(() => console.log('outlived'), 60000)"`
/** Like npm: starts the command in a shell. */
const npm = `require('node:child_process').spawn(${JSON.stringify(command)}, { shell: true, stdio: 'inherit' })`

test.each(['SIGTERM', 'SIGKILL'] as const)('a command ends with npm after %s', async (signal) => {
  const env = { ...process.env, npm_lifecycle_event: 'start' }
  const program = spawn(process.execPath, ['-e', npm], { env })
  let output = ''
  program.stdout.on('data', (text) => {
    output += text
  })
  await once(program.stdout, 'data')
  program.kill(signal)
  // The output closes with the last program that could write to it.
  await once(program, 'close')
  expect(output).toBe('started\n')
})
