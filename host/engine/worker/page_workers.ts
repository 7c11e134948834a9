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
    const report = (report: Report) => link.postMessage(report)
    const worker = new Worker(url, options)
    worker.onmessage = ({ data }) => report({ message: data })
    worker.onerror = ({ message }) => report({ failure: message })
    link.onmessage = ({ data: order }: MessageEvent<Order>) => {
      if (order) worker.postMessage(order.message, order.transfer)
      else {
        worker.terminate()
        link.close()
      }
    }
  }
}

/** Takes the place of `Worker`, as far as the encoder of sound needs it. */
export function pageWorkers(port: MessagePort) {
  return class extends EventTarget {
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
