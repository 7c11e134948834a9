/** The types of the web server's JSON, which the testers' page uses. */

/** A message that the app pushes over the socket. */
export interface PushedFrame {
  readonly seq: number
  /** The tool that has sent it. */
  readonly module: string
  readonly cmd: number
  /** The media type of the data. */
  readonly type: string
  /** A JSON text of its own. */
  readonly data: string
}

/** With this key a browser recognises the phone. */
export interface PhoneKey {
  readonly id: string
  readonly key: string
  /** Where the phone listens, which may be forwarded to another port of the desk. */
  readonly port: number
}

/**
 * The phone's answer to a question: the HMAC of port, space, salt and question under the browser's
 * key. It is of no use to a program at another port.
 */
export interface PhoneProof {
  readonly salt: string
  readonly proof: string
}

export type HeaderLists = Readonly<Record<string, readonly string[]>>

/**
 * A rule that changes requests or their replies. The first enabled rule that matches an address is
 * applied. Switches that are null are off.
 */
export interface HookConfig {
  /** Null until the rule has been stored. */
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
 * The bandwidth of captured traffic, in kilobytes of 1000 bytes. It is only limited if both the
 * switch and the rate are set.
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

/** A captured request with its reply. Fields are null until they are known. */
export interface Capture {
  readonly uuid: string
  /**
   * "Waiting" lasts from the reply's headers until its body has been delivered. A failed request
   * keeps its last status, and has an end time.
   */
  readonly status: 'Connecting' | 'Waiting' | 'Complete'
  readonly method: string
  /** The address that the app has requested, even if a rule has redirected the request. */
  readonly url: string
  /** Milliseconds since 1970. */
  readonly start: number
  readonly end: number | null
  readonly statusCode: number | null
  readonly responseLength: number | null
  readonly requestHeaders: HeaderLists | null
  /** The bodies and their lengths are those before any rule. Only texts in UTF-8 are included. */
  readonly requestBody: string | null
  readonly responseHeaders: HeaderLists | null
  readonly responseBody: string | null
  /** The rule that was applied to the request, in its state at that time. */
  readonly hookConfig: HookConfig | null
  readonly throttleConfig: ThrottleConfig | null
  readonly requestConnectInfo: ConnectInfo | null
  readonly responseConnectInfo: ConnectInfo | null
  /** The reason why there was no reply, as a text for testers. */
  readonly failure: string | null
}

/** A setting of the testers that affects the app's requests. */
export interface Intervention {
  readonly name: 'proxy' | 'throttle' | 'rules' | 'server' | 'capture'
  /** A short text for the badge. */
  readonly label: string
  readonly title: string
  /** The text of the button that switches it off. */
  readonly ending: string
  /** Whether the app has no network because of it. */
  readonly isBroken?: boolean
}

export interface PrintedLine {
  readonly level: number
  /** Milliseconds since 1970. */
  readonly time: number
  readonly msg: string
}

export interface ScreenState {
  readonly previewing: boolean
  /** Undefined on phones that do not tell it. */
  readonly recording?: boolean
  /** The folder for pictures and films of the screen. */
  readonly dir: string
}

export interface ScreenCapture {
  /** In pixels of the app, as all sizes and positions here. */
  readonly screenWidth: number
  readonly screenHeight: number
  readonly paddingTop: number
  readonly paddingBottom: number
  /** The address of the picture, relative to that of this reply. */
  readonly screenshot: string
  readonly rootWidget: RootWidget
}

/** The node for the whole screen, whose own values are all null. */
export interface RootWidget
  extends Readonly<Record<keyof Omit<WidgetNode, 'name' | 'children'>, null>> {
  readonly name: 'ROOT'
  readonly children: readonly WidgetNode[]
}

export interface WidgetNode {
  readonly name: string
  /** The content of a text node. */
  readonly data: string | null
  readonly width: number
  readonly height: number
  /** The distance from the corner of the screen. */
  readonly left: number
  readonly top: number
  readonly attrs: Readonly<Record<string, string | boolean | null>> | null
  readonly children: null
}

export interface NavigatorInfo {
  readonly name: string
  /** From bottom to top. */
  readonly routes: readonly RouteInfo[]
}

/** Sizes and positions are in pixels of the app, from the corner of its screen. */
export interface RouteInfo {
  readonly name: string
  readonly settings: string | null
  readonly top: number
  readonly left: number
  readonly width: number
  readonly height: number
  readonly isCurrent: boolean
  readonly childNavigators: readonly NavigatorInfo[]
}

export interface FileModel {
  readonly name: string
  readonly type: 'file' | 'dir'
  readonly absolute: string
  /** In bytes; null for folders. */
  readonly size: number | null
  /** Milliseconds since 1970; 0 for folders. */
  readonly lastModified: number
  /** Whether it can be neither renamed nor deleted. */
  readonly readOnly: boolean
}

export interface DbFile {
  readonly id: number
  /** The file name. */
  readonly alias: string
  readonly path: string
}

/** A cell of a table. A blob is a list of bytes; integers keep all their digits. */
export type DbCell = string | number | bigint | null | readonly number[]
export type DbRow = Readonly<Record<string, DbCell>>

export interface TableInfo {
  readonly columns: readonly TableColumn[]
  readonly count: number
}

export interface TableColumn {
  readonly cid: number
  readonly name: string
  readonly type: string
  readonly notnull: number
  /** The position in the primary key, from 1; 0 for a column that is not part of it. */
  readonly pk: number
}

export interface SqlMessage {
  readonly sql: string
  readonly message: string
  readonly isFailure: boolean
}

export interface ExecResult {
  /** One message for each statement. */
  readonly sqlResult: readonly SqlMessage[]
  /** The rows of the statements that select, in their order. */
  readonly dataResult: readonly (readonly DbRow[])[]
}

/** A setting of the app that is stored on the phone. */
export interface Preference {
  readonly key: string
  readonly value: string | number | bigint | boolean | readonly string[]
  readonly valueType: string
}

/** A labelled text. */
export interface BaseKeyValue {
  readonly key: string
  readonly value: string | null
}

export interface AppInfo {
  readonly appName: string
  readonly package: string
  readonly version: string
  readonly buildNumber: string
  readonly extra: readonly BaseKeyValue[]
}

export interface DeviceInfo {
  readonly brand: string
  readonly model: string
  readonly version: string
  /** Null on phones that do not tell it. */
  readonly identifier: string | null
  readonly extra: readonly BaseKeyValue[]
  readonly window: readonly BaseKeyValue[]
  readonly platform: readonly BaseKeyValue[]
}
