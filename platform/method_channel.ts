/** Calls by name over one channel, in both directions. */

import { type HostLink, hostLink } from '#platform/host_link.ts'
import {
  type CodecValue,
  decodeEnvelope,
  decodeMethodCall,
  encodeError,
  encodeMethodCall,
  encodeSuccess,
  type MethodCall,
  PlatformException,
} from '#platform/standard_codec.ts'

/** The other side has no handler for this channel, or for the method. */
export class MissingPluginException extends Error {
  override readonly name = 'MissingPluginException'
}

export type MethodCallHandler = (call: MethodCall) => unknown

export class MethodChannel {
  constructor(
    readonly name: string,
    private readonly link: HostLink = hostLink,
  ) {}

  async invokeMethod<T = unknown>(method: string, callArguments?: CodecValue): Promise<T> {
    const reply = await this.link.send(this.name, encodeMethodCall(method, callArguments))
    if (!reply) throw new MissingPluginException(`nobody serves "${method}" on "${this.name}"`)
    return decodeEnvelope(reply) as T
  }

  /**
   * Serves the calls of the other side. The handler's result, or what its promise settles with, is
   * the reply; a `MissingPluginException` is answered as a method that does not exist.
   */
  setMethodCallHandler(handler: MethodCallHandler | null): void {
    this.link.setHandler(this.name, handler && ((message) => answer(message, handler)))
  }
}

async function answer(
  message: Uint8Array | null,
  handler: MethodCallHandler,
): Promise<Uint8Array | null> {
  try {
    if (!message) throw new RangeError('this is no method call')
    return encodeSuccess((await handler(decodeMethodCall(message))) as CodecValue)
  } catch (error) {
    if (error instanceof MissingPluginException) return null
    if (error instanceof PlatformException) {
      return encodeError(error.code, error.message, error.details as CodecValue)
    }
    // Files and databases name the reason, such as a full disk, by a code.
    const code = (error as { readonly code?: unknown } | null)?.code
    const message = error instanceof Error ? error.message : String(error)
    return encodeError(typeof code === 'string' ? code : 'error', message)
  }
}
