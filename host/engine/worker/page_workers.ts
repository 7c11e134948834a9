/**
 * Lets the page start the workers of a worker. In Firefox `new Worker` sometimes never returns there:
 * the parent waits for a signal that now and then reaches the child instead. The page has no such wait.
 */

interface NewWorker {
  readonly url: string
  readonly options: WorkerOptions | undefined
  readonly link: MessagePort
}

/** To the worker; null ends it. */
type Order = { readonly message: unknown; readonly transfer: Transferable[] } | null

type Report = { readonly message: unknown } | { readonly failure: string }

/** The page's half. */
export function servePageWorkers(port: MessagePort): void {
  port.onmessage = ({ data: { url, options, link } }: MessageEvent<NewWorker>) => {
    const worker = new Worker(url, options)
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

/** Gives a class that takes the place of `Worker`. */
export function pageWorkers(port: MessagePort) {
  return class extends EventTarget {
    onmessage: ((event: MessageEvent) => void) | null = null
    onerror: ((event: ErrorEvent) => void) | null = null
    private readonly link: MessagePort

    constructor(url: string | URL, options?: WorkerOptions) {
      super()
      const { port1, port2: link } = new MessageChannel()
      const started: NewWorker = { url: String(url), options, link }
      port.postMessage(started, [link])
      this.link = port1
      port1.onmessage = ({ data }: MessageEvent<Report>) =>
        this.dispatchEvent(
          'failure' in data
            ? new ErrorEvent('error', { message: data.failure })
            : new MessageEvent('message', { data: data.message }),
        )
      this.addEventListener('message', (event) => this.onmessage?.(event as MessageEvent))
      this.addEventListener('error', (event) => this.onerror?.(event as ErrorEvent))
    }

    postMessage(message: unknown, transfer: Transferable[] = []): void {
      this.order({ message, transfer }, transfer)
    }

    terminate(): void {
      this.order(null)
    }

    private order(order: Order, transfer: Transferable[] = []): void {
      this.link.postMessage(order, transfer)
    }
  }
}
