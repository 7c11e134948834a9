/** A stream of events that the host sends while the app listens. */

import { Observable, share } from 'rxjs'
import type { EventContract } from '#platform/channel_contract.ts'
import { type HostLink, hostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import {
  type CodecValue,
  decodeEnvelope,
  encodeError,
  encodeSuccess,
} from '#platform/standard_codec.ts'

/**
 * The current listener of each channel, so that an older one that unsubscribes does not stop a
 * newer one.
 */
const listeners = new WeakMap<HostLink, Map<string, object>>()

/**
 * The events of one channel. The host starts with the first subscriber and stops with the last; an
 * empty message from the host ends the stream. A second stream for the same channel replaces the
 * first.
 */
export function eventChannel<T>(name: EventContract<T>, link: HostLink = hostLink): Observable<T> {
  return new Observable<T>((subscriber) => {
    const channel = new MethodChannel(name, link)
    const current = listeners.get(link) ?? new Map<string, object>()
    listeners.set(link, current.set(name, subscriber))
    link.setHandler(name, async (message) => {
      if (!message) subscriber.complete()
      else {
        try {
          subscriber.next(decodeEnvelope(message) as T)
        } catch (error) {
          subscriber.error(error)
        }
      }
      return null
    })
    channel.invokeMethod('listen').catch((error) => subscriber.error(error))
    return () => {
      if (current.get(name) !== subscriber) return
      current.delete(name)
      link.setHandler(name, null)
      // Without a connection to the host there is nothing to stop.
      channel.invokeMethod('cancel').catch(() => {})
    }
  }).pipe(share())
}

/** The host's end of an event channel. What it tells while the app does not listen is lost. */
export class EventSource<T> {
  private listening = false
  private keepsEarly: boolean
  private readonly early: Uint8Array[] = []

  /**
   * With `keepsEarly`, what it tells before the app listens for the first time waits for that. The
   * channel of an object that the host has just made needs it: the app learns of it later.
   */
  constructor(
    private readonly name: EventContract<T>,
    private readonly link: HostLink,
    { keepsEarly = false } = {},
  ) {
    this.keepsEarly = keepsEarly
    new MethodChannel(name, link).setMethodCallHandler(({ method }) => {
      this.listening = method === 'listen'
      this.keepsEarly = false
      for (const message of this.early.splice(0)) this.post(message)
    })
  }

  send(event: T): void {
    this.post(encodeSuccess(event as CodecValue))
  }

  fail(code: string, message: string): void {
    this.post(encodeError(code, message))
  }

  private post(message: Uint8Array): void {
    if (this.keepsEarly) this.early.push(message)
    // An event is lost while no app is connected, as on every phone.
    else if (this.listening) this.link.send(this.name, message).catch(() => {})
  }
}
