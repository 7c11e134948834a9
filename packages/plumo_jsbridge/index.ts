/** How the app and the web pages inside it speak with each other. */

/** A message of a web page. */
export interface PlumoJsBridgeModel {
  readonly method: string
  /** The function of the page that wants to hear of the end. */
  readonly callback?: string
  readonly message: Readonly<Record<string, unknown>>
}

const functionName =
  /^[\p{ID_Start}$_][\p{ID_Continue}$]*(\.[\p{ID_Start}$_][\p{ID_Continue}$]*)*$/u

/**
 * The script with which the page that sent a message is called back. Null for anything but the name
 * of a function, since the text comes from the page; it must never run in the app itself.
 */
export function callbackScript(name: string): string | null {
  return functionName.test(name) ? `${name}('{}')` : null
}
