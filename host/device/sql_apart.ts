/**
 * Runs the statements of testers in a process of their own: SQLite cannot be interrupted from
 * outside, and one long statement would hold up the whole phone.
 */

import { type ChildProcess, fork } from 'node:child_process'
import { join } from 'node:path'
import type { SqlResult, SqlStatement } from '#platform/database.ts'
import { SerialQueue } from '#platform/serial_queue.ts'

export interface SqlOrder {
  readonly place: string
  readonly statements: readonly SqlStatement[]
}

/** The result of one statement, or why the file cannot be opened. */
export type SqlReport =
  { readonly result: SqlResult; readonly isInTransaction: boolean } | { readonly failure: string }

type Outcome = Extract<SqlReport, { result: SqlResult }>

interface Run {
  readonly place: string
  readonly worker: ChildProcess
  /** Why it was ended. */
  reason: string
}

/** A worker process with its queue. It is kept for a while, since starting one takes time. */
class Lane {
  private readonly queue = new SerialQueue()
  private worker: ChildProcess | null = null
  private dismissal: NodeJS.Timeout | undefined
  length = 0

  async run<Result>(work: (worker: ChildProcess) => Promise<Result>): Promise<Result> {
    clearTimeout(this.dismissal)
    this.length++
    try {
      return await this.queue.run(() => work(this.readyWorker()))
    } finally {
      this.length--
      if (this.length === 0) {
        this.dismissal = setTimeout(() => this.dismiss(), longestIdleTime).unref()
      }
    }
  }

  private readyWorker(): ChildProcess {
    if (!this.worker?.connected || this.worker.killed) this.worker = startWorker()
    return this.worker
  }

  private dismiss(): void {
    if (this.worker?.connected) this.worker.disconnect()
    this.worker = null
  }
}

/** In milliseconds. */
const longestIdleTime = 60_000

/** Several, so that testers can go on looking beside a long statement. */
const lanes = [new Lane(), new Lane(), new Lane()]
const runs = new Set<Run>()

/** Runs the statements in a worker, which is killed after `longest` milliseconds. */
export async function runApart(order: SqlOrder, longest: number): Promise<SqlResult[]> {
  if (!order.statements.length) return []
  const shortest = Math.min(...lanes.map(({ length }) => length))
  const lane = lanes.find(({ length }) => length === shortest) as Lane
  return lane.run(async (worker) => {
    const run: Run = { place: order.place, worker, reason: 'it needed too much memory' }
    runs.add(run)
    const timer = setTimeout(end, longest, run, `it took longer than ${longest / 1000} seconds`)
    try {
      return resultsOf(await carryOut(worker, order), order, run.reason)
    } finally {
      clearTimeout(timer)
      runs.delete(run)
    }
  })
}

/** Kills the workers that use files below this path. */
export function endApart(place: string, reason: string): void {
  for (const run of runs) if (run.place.startsWith(place)) end(run, reason)
}

function end(run: Run, reason: string): void {
  run.reason = reason
  run.worker.kill('SIGKILL')
}

function startWorker(): ChildProcess {
  const worker = fork(join(import.meta.dirname, 'sql_process.ts'), {
    cwd: join(import.meta.dirname, '../..'),
    execArgv: ['--import', 'tsx', '--max-old-space-size=512'],
    // Keeps large integers and bytes.
    serialization: 'advanced',
  })
  const kill = () => worker.kill('SIGKILL')
  process.once('exit', kill)
  worker.once('exit', () => process.off('exit', kill))
  return worker
}

/** Resolves with fewer outcomes than there are statements if the worker has ended early. */
function carryOut(worker: ChildProcess, order: SqlOrder): Promise<readonly Outcome[]> {
  const outcomes: Outcome[] = []
  return new Promise((resolve, reject) => {
    const settle = (failure?: Error) => {
      worker.off('message', receive).off('exit', leave).off('error', settle)
      if (failure) reject(failure)
      else resolve(outcomes)
    }
    const leave = () => settle()
    const receive = (report: SqlReport) => {
      if ('failure' in report) return settle(new Error(report.failure))
      outcomes.push(report)
      if (outcomes.length === order.statements.length) settle()
    }
    worker.on('message', receive).on('exit', leave).on('error', settle)
    worker.send(order)
  })
}

function resultsOf(outcomes: readonly Outcome[], order: SqlOrder, reason: string): SqlResult[] {
  const isLeftOpen = outcomes.at(-1)?.isInTransaction ?? false
  const kept = isLeftOpen
    ? outcomes.findLastIndex(({ isInTransaction }) => !isInTransaction) + 1
    : outcomes.length
  return order.statements.map((_, index) => {
    const { result } = outcomes[index] ?? {}
    if (!result) return failed(index === outcomes.length ? `stopped: ${reason}` : 'not run')
    const isReading = result.rows && !result.changes
    const isLost = index >= kept && !isReading && result.error === null
    const undone = failed('undone: the transaction was left open without COMMIT')
    return isLost ? { ...undone, time: result.time } : result
  })
}

const failed = (error: string): SqlResult => ({ rows: null, changes: 0, error, time: null })
