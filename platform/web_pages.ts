/**
 * Pages of the web within the app. The phone serves each site at an origin of its own: a frame can
 * show it there whatever the site says about frames, and no site reaches the app. A script that the
 * phone puts first into every document speaks with the app's window, in the messages below.
 */

import { hostService, serviceContract } from '#platform/host_service.ts'

export interface WebPageOptions {
  /** The name of the object whose "postMessage" takes the page's texts for the app. */
  readonly channel: string
  /** Runs in every document before the page's own scripts. */
  readonly startScript: string
  /** The origin of the app's window; no other one is spoken with. */
  readonly appOrigin: string
}

export interface WebPagesService {
  /**
   * The address at which a frame shows the page of this "http" or "https" address; others fail. All
   * such addresses have the same host name, also those to which the page leads on.
   */
  open(url: string, options: WebPageOptions): Promise<string>
}

export const webPagesChannel = serviceContract<WebPagesService>('plumo.host/web_pages')
export const webPages = hostService(webPagesChannel)

/** The messages of a document to the app. */
export type DocumentMessage =
  | { readonly channel: string; readonly message: string }
  /** The document begins to load. */
  | { readonly started: true }
  /** The page did not come, or not whole. This document stands in its place. */
  | { readonly failed: true }

/** The messages of the app to a document. */
export type DocumentRequest =
  /** Calls a function of the page, given by its global name, which may have dots. */
  | { readonly callback: string; readonly argument: string }
  /** Loads it once more. */
  | { readonly reload: true }
