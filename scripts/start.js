/**
 * Starts the whole system: the product's sample server, and the phone with the app on its screen.
 * With --dev the page follows every change of its sources.
 */

import { spawn } from 'node:child_process'
import { generateKeyPairSync, randomBytes } from 'node:crypto'
import { once } from 'node:events'
import { createServer } from 'node:net'
import { join, resolve } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { claimFolder } from './claim_folder.js'
import { Obstacle, root, tell } from './run.js'
import { buildDebugPage, buildPage, generateMessages, installPackages } from './set_up.js'
import './end_with_npm.js'

const developing = process.argv.includes('--dev')
const lastPort = 65_535
const port = readNumber('PORT', 4300, lastPort)
const samplePort = readNumber('SAMPLE_PORT', port + 1, lastPort)
const serverUrl = `http://localhost:${samplePort}/`
const dataFolder = resolve(root, process.env.PLUMO_DATA || '.data')

/** The phones. Each has data of its own, and all of them use the same server. */
const phones = Array.from({ length: readNumber('PLUMO_PHONES', 1, 9) }, (_, index) => {
  const ownPort = index === 0 ? port : Math.max(port, samplePort) + index
  return {
    PORT: String(ownPort),
    PLUMO_DATA: index === 0 ? dataFolder : join(dataFolder, `phone_${index + 1}`),
    url: `http://localhost:${ownPort}/`,
  }
})

/** The keys with which the phone signs its calls to the photo audit. */
const auditKeys = generateKeyPairSync('rsa', {
  modulusLength: 512,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
  privateKeyEncoding: { type: 'pkcs1', format: 'pem' },
})

/** The settings of all processes. */
const settings = {
  SAMPLE_PORT: String(samplePort),
  PLUMO_SERVER: serverUrl,
  PLUMO_DATA: dataFolder,
  PLUMO_SIGN_KEY: process.env.PLUMO_SIGN_KEY || randomBytes(32).toString('hex'),
  PLUMO_AUDIT_SECRET: randomBytes(23).toString('hex').slice(1),
  PLUMO_DEVELOPING: developing ? '1' : '',
}

/** @type {import('node:child_process').ChildProcess[]} */
const parts = []
let ending = false

try {
  if (port === samplePort) throw new Obstacle('PORT and SAMPLE_PORT must differ.')
  // First PORT, with which the sample server moves as well.
  for (const phone of phones) await expectFree(Number(phone.PORT), 'PORT')
  await expectFree(samplePort, 'SAMPLE_PORT')
  await installPackages()
  for (const phone of phones) await claimFolder(phone.PLUMO_DATA)
  await generateMessages()
  await Promise.all([developing || buildPage(), buildDebugPage()])

  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => end(0))
  startPart('The sample server', 'sample_server/main.ts', {
    PLUMO_AUDIT_PRIVATE_KEY: auditKeys.privateKey,
  })
  for (const { PORT, PLUMO_DATA } of phones) {
    startPart('The phone', 'host/device/main.ts', {
      PORT,
      PLUMO_DATA,
      PLUMO_AUDIT_PUBLIC_KEY: auditKeys.publicKey,
    })
  }
  const urls = phones.map(({ url }) => url)
  await Promise.all([serverUrl, ...urls].map(firstAnswer))
  if (!ending) console.log(`\nThe app is open at ${urls.join(' and ')}\nCtrl-C ends it.\n`)
} catch (error) {
  tell(error)
  await end(1)
}

/**
 * @param {string} setting
 * @param {number} usual
 * @param {number} largest
 */
function readNumber(setting, usual, largest) {
  const value = process.env[setting] || usual
  const number = Number(value)
  if (Number.isInteger(number) && number > 0 && number <= largest) return number
  tell(new Obstacle(`${setting} is "${value}": take a whole number from 1 to ${largest}.`))
  process.exit(1)
}

/**
 * @param {number} wanted
 * @param {string} setting
 */
async function expectFree(wanted, setting) {
  // The parts of a start that was killed end a moment after it.
  const deadline = performance.now() + 3_000
  while (!(await isFree(wanted))) {
    if (performance.now() > deadline) {
      throw new Obstacle(
        `Port ${wanted} is taken or not allowed: end the program that uses it, or choose another one with ${setting}.`,
      )
    }
    await wait(50)
  }
}

/** @param {number} wanted */
async function isFree(wanted) {
  const probe = createServer()
  try {
    probe.listen(wanted, 'localhost')
    await once(probe, 'listening')
    return true
  } catch {
    return false
  } finally {
    probe.close()
  }
}

/**
 * @param {string} name
 * @param {string} program
 * @param {Record<string, string>} own settings that the other part is not told
 */
function startPart(name, program, own) {
  const preloaded = ['tsx', './scripts/end_with_parent.js', './scripts/tell_failure.js']
  const options = preloaded.flatMap((module) => ['--import', module])
  const part = spawn(process.execPath, [...options, program], {
    cwd: root,
    env: { ...process.env, ...settings, ...own },
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
  })
  parts.push(part)
  part.on('exit', async (code, signal) => {
    if (ending) return
    // With code 1 it has told why.
    if (code !== 1) console.error(`\n${name} has ended by itself (${signal ?? `code ${code}`}).`)
    await end(1)
  })
}

/**
 * Waits for an answer at the address.
 * @param {string} address
 */
async function firstAnswer(address) {
  const timeout = AbortSignal.timeout(30_000)
  while (!ending) {
    const answer = await fetch(address, { signal: timeout }).catch(() => null)
    if (answer) return
    if (timeout.aborted) throw new Obstacle(`There is no answer at ${address}.`)
    await wait(20)
  }
}

/**
 * Ends all parts, then this process.
 * @param {number} code
 */
async function end(code) {
  if (ending) return
  ending = true
  const running = parts.filter((part) => part.exitCode === null && part.signalCode === null)
  for (const part of running) {
    part.kill()
    setTimeout(() => part.kill('SIGKILL'), 3_000)
  }
  await Promise.all(running.map((part) => once(part, 'exit')))
  process.exit(code)
}
