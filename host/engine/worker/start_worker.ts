/**
 * Starts the workers of a worker. In Firefox the page does it: there `new Worker` sometimes never
 * returns in a worker, since the signal that it waits for now and then reaches the new one instead.
 * That happens only while a debugger or a test driver is attached. The encoder of sound still starts
 * its worker by itself, so an export that is watched in that way can stand still.
 */

/** What its parent needs of a `Worker`. */
export interface ChildWorker {
  onmessage: ((event: MessageEvent) => void) | null
  onerror: ((event: ErrorEvent) => void) | null
  postMessage(message: unknown, transfer: Transferable[]): void
  terminate(): void
}

interface NewWorker {
  readonly url: string
  readonly link: MessagePort
}

/** To the worker; null ends it. */
type Order = { readonly message: unknown; readonly transfer: Transferable[] } | null

type Report = { readonly message: unknown } | { readonly failure: string }

let page: MessagePort | null = null

/** From now on the page starts them: it calls `servePageWorkers` with the other end of `port`. */
export function startWorkersInPage(port: MessagePort): void {
  page = port
}

/** `url`: from an import that ends in `?worker&url`, by which the worker is also bundled. */
export function startWorker(url: string): ChildWorker {
  return page ? workerInPage(page, url) : new Worker(url, { type: 'module' })
}

function workerInPage(page: MessagePort, url: string): ChildWorker {
  const { port1: link, port2 } = new MessageChannel()
  const started: NewWorker = { url, link: port2 }
  page.postMessage(started, [port2])
  let isOver = false
  const worker: ChildWorker = {
    onmessage: null,
    onerror: null,
    postMessage(message, transfer) {
      const order: Order = { message, transfer }
      link.postMessage(order, transfer)
    },
    terminate() {
      isOver = true
      link.postMessage(null)
    },
  }
  link.onmessage = ({ data: report }: MessageEvent<Report>) => {
    if ('failure' in report) {
      worker.onerror?.(new ErrorEvent('error', { message: report.failure }))
    } else if (!isOver) {
      worker.onmessage?.(new MessageEvent('message', { data: report.message }))
    } else if (report.message instanceof VideoFrame) report.message.close()
  }
  return worker
}

/** The page's half. */
export function servePageWorkers(port: MessagePort): void {
  port.onmessage = ({ data: { url, link } }: MessageEvent<NewWorker>) => {
    const worker = new Worker(url, { type: 'module' })
    const report = (report: Report, transfer: Transferable[]) => link.postMessage(report, transfer)
    worker.onmessage = ({ data }) =>
      report({ message: data }, data instanceof VideoFrame ? [data] : [])
    worker.onerror = ({ message }) => report({ failure: message }, [])
    link.onmessage = ({ data: order }: MessageEvent<Order>) => {
      if (order) worker.postMessage(order.message, order.transfer)
      else {
        worker.terminate()
        link.close()
      }
    }
  }
}
