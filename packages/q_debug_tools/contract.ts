/** What the web server's JSON looks like to the testers' page, which takes nothing but these types. */

export type HeaderLists = Readonly<Record<string, readonly string[]>>

/**
 * A rule that changes requests or their replies: of those that are on and fit an address, the first
 * one acts. Null switches are off.
 */
export interface HookConfig {
  /** Null until it has been stored. */
  readonly id: number | null
  readonly enable: boolean | null
  readonly uriPattern: string | null
  readonly modifyRequest: boolean | null
  readonly modifyRequestBody: string | null
  readonly modifyResponse: boolean | null
  readonly modifyResponseBody: string | null
  readonly mapRemote: boolean | null
  readonly mapRemoteUrl: string | null
  readonly mapLocal: boolean | null
  readonly mapLocalBody: string | null
}

/**
 * The bandwidth of captured traffic, in kilobytes of 1000 bytes. Without a switch or a rate there is
 * no limit.
 */
export interface ThrottleConfig {
  readonly limitUp: boolean | null
  readonly limitDown: boolean | null
  readonly upKb: number | null
  readonly downKb: number | null
}

export interface CaptureState {
  readonly enable: boolean
  readonly throttle: ThrottleConfig
  readonly configLength: number
}

export interface ConnectInfo {
  readonly remotePort: number
  readonly localPort: number
  readonly remoteAddress: string
}

/** One captured request with its reply. What is not known yet is null. */
export interface Capture {
  readonly uuid: string
  /**
   * "Waiting" from the reply's headers until its body has been delivered. A request that has failed
   * stays at what it had reached, with the time of its end.
   */
  readonly status: 'Connecting' | 'Waiting' | 'Complete'
  readonly method: string
  /** As the app has asked for it, wherever a rule has led the request. */
  readonly url: string
  /** Milliseconds since 1970. */
  readonly start: number
  readonly end: number | null
  readonly statusCode: number | null
  readonly responseLength: number | null
  readonly requestHeaders: HeaderLists | null
  /** Bodies and their lengths are those before any rule. Only text in UTF-8 is told. */
  readonly requestBody: string | null
  readonly responseHeaders: HeaderLists | null
  readonly responseBody: string | null
  /** The rule that has acted on the request, as it was then. */
  readonly hookConfig: HookConfig | null
  readonly throttleConfig: ThrottleConfig | null
  readonly requestConnectInfo: ConnectInfo | null
  readonly responseConnectInfo: ConnectInfo | null
  /** Why there was no reply, for testers. */
  readonly failure: string | null
}
