import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { pathToFileURL } from 'node:url'
import { expect, test } from 'vitest'

const module = pathToFileURL(`${import.meta.dirname}/run.js`)

const waits = `setTimeout(() => console.log('outlived'), 60_000)`
const starts = `
  require('node:child_process').spawn(process.execPath, ['-e', ${JSON.stringify(waits)}], { stdio: 'inherit' })
  console.log('started')`
/** Like an installation: a program that has started another one. */
const program = [process.execPath, '-e', starts]

test('a command that is stopped ends all that it has started', async () => {
  const code = `import { run } from '${module}'; run(${JSON.stringify(program)}, { show: true })`
  const command = spawn(process.execPath, ['--input-type=module', '-e', code])
  let output = ''
  command.stdout.on('data', (text) => {
    output += text
  })
  await once(command.stdout, 'data')
  command.kill()
  // The output closes with the last program that could write to it.
  await once(command, 'close')
  expect(output).toBe('started\n')
})
