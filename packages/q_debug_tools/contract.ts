/** What the web server's JSON looks like to the testers' page, which takes nothing but these types. */

/** What the app pushes over the socket. */
export interface PushedFrame {
  readonly seq: number
  /** The tool that it comes from. */
  readonly module: string
  readonly cmd: number
  /** The media type of the data. */
  readonly type: string
  /** JSON in itself. */
  readonly data: string
}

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

/** What testers have switched on that acts on the app's requests. */
export interface Intervention {
  readonly name: 'proxy' | 'throttle' | 'rules' | 'server' | 'capture'
  /** Short enough for the badge. */
  readonly label: string
  readonly title: string
  /** The text of the button that ends it. */
  readonly ending: string
  /** The app has no network because of it. */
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
  /** Not every phone tells it. */
  readonly recording?: boolean
  /** Where pictures and films of the screen are kept. */
  readonly dir: string
}

export interface ScreenCapture {
  /** In pixels of the app, as all sizes and places here. */
  readonly screenWidth: number
  readonly screenHeight: number
  readonly paddingTop: number
  readonly paddingBottom: number
  /** The address of the picture, from that of this answer. */
  readonly screenshot: string
  readonly rootWidget: RootWidget
}

/** The whole screen: it has no values of its own. */
export interface RootWidget
  extends Readonly<Record<keyof Omit<WidgetNode, 'name' | 'children'>, null>> {
  readonly name: 'ROOT'
  readonly children: readonly WidgetNode[]
}

export interface WidgetNode {
  readonly name: string
  /** Of a text. */
  readonly data: string | null
  readonly width: number
  readonly height: number
  /** From the corner of the screen. */
  readonly left: number
  readonly top: number
  readonly attrs: Readonly<Record<string, string | boolean | null>> | null
  readonly children: null
}

export interface NavigatorInfo {
  readonly name: string
  /** The bottom one first. */
  readonly routes: readonly RouteInfo[]
}

/** Where it stands counts in pixels of the app, from the corner of its screen. */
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
  /** It can be neither renamed nor deleted. */
  readonly readOnly: boolean
}

export interface DbFile {
  readonly id: number
  /** Its name without the folders. */
  readonly alias: string
  readonly path: string
}

/** A blob is the list of its bytes. Numbers keep all their digits. */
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
  /** Its place in the primary key, from 1; 0 for one that does not belong to it. */
  readonly pk: number
}

export interface ExecResult {
  /** One message for each statement. */
  readonly sqlResult: readonly { readonly sql: string; readonly message: string }[]
  /** The rows of the statements that select, in their order. */
  readonly dataResult: readonly (readonly DbRow[])[]
}

/** One of the app's settings on the phone. */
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
  /** Null where the phone does not tell it. */
  readonly identifier: string | null
  readonly extra: readonly BaseKeyValue[]
  readonly window: readonly BaseKeyValue[]
  readonly platform: readonly BaseKeyValue[]
}
