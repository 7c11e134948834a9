/** A navigator that opens pages by URL: of the app's own scheme, of the web, or as a bare path. */

import type { ReactNode } from 'react'
import type { PageArguments } from '#packages/qrouter_generator/page_arguments.ts'
import { QException } from '#packages/qrouter_generator/q_exception.ts'
import { Navigator, type RouteSettings } from '#toolkit/navigator/navigator.ts'

export interface RoutedPage {
  readonly transition: NonNullable<RouteSettings['transition']>
  readonly load?: RouteSettings['load']
  /** Throws where an argument is of a wrong type. */
  view(routeName: string, args: PageArguments): ReactNode
  /** For a page that needs more than a link can hold: what a link to it opens. */
  readonly openForLink?: (() => void) | undefined
}

/** Asked before a page opens; throws to keep it closed. */
export type Interceptor = (routeName: string) => void | Promise<void>

/** Arguments that could also be written into the URL. */
type AddressArguments = Readonly<Record<string, string | number | bigint | boolean>>

interface Router {
  /** By route name. */
  readonly pages: ReadonlyMap<string, RoutedPage>
  /** Asked one after the other. */
  readonly interceptors: readonly Interceptor[]
}

interface Destination {
  readonly routeName: string
  readonly args: PageArguments
  /** A page of the web: no interceptor is asked. */
  readonly isWeb?: boolean
}

const appAddress = 'plumo://dock'
const webView = `${appAddress}/webView`
const urlForm = /^(https?|plumo):\/\/[-A-Za-z0-9+&@#/%?=~_|!:,.;]+[-A-Za-z0-9+&@#/%=~_|]$/

export class QNavigator extends Navigator {
  private router: Router | undefined

  init(router: Router): void {
    this.router = router
  }

  /**
   * Resolves with what the page is closed with, and rejects where it does not open. Throws at once
   * before `init` and for a broken URL.
   */
  pushNamed<Result = unknown>(
    url: string,
    args: AddressArguments = {},
  ): Promise<Result | undefined> {
    return this.pushWithObjects<Result>(url, args)
  }

  /** The same for functions that open one page and say in their types what it takes. */
  pushWithObjects<Result = unknown>(url: string, args: PageArguments): Promise<Result | undefined> {
    const destination = this.find(url, args)
    return destination ? this.open<Result>(destination) : Promise.reject(notFound())
  }

  /** For URLs that the app has not made itself. Resolves when the user is done with what opens. */
  async followLink(url: string): Promise<void> {
    const destination = this.find(url, {})
    if (!destination) throw notFound()
    const { openForLink } = this.startedRouter().pages.get(destination.routeName) ?? {}
    if (openForLink) openForLink()
    else await this.open(destination)
  }

  /** Opens a page at once, without asking the interceptors. */
  async pushPage<Result = unknown>(
    routeName: string,
    args: PageArguments = {},
  ): Promise<Result | undefined> {
    const page = this.startedRouter().pages.get(routeName)
    if (!page) throw new RangeError(`There is no page "${routeName}"`)
    return this.push<Result>({
      name: routeName,
      arguments: args,
      view: page.view(routeName, args),
      load: page.load,
      transition: page.transition,
    })
  }

  private find(url: string, args: PageArguments): Destination | undefined {
    const { pages } = this.startedRouter()
    const isUrl = urlForm.test(url)
    const found = isUrl ? findByUrl(url, args, pages) : findByPath(url, args, pages)
    const target = found ? `${found.routeName} ${typesOf(found.args)}` : '路由不存在'
    console.log(`QRoute: ${url} → ${target}`)
    return found
  }

  private async open<Result>({ routeName, args, isWeb }: Destination) {
    const { interceptors } = this.startedRouter()
    if (!isWeb) for (const interceptor of interceptors) await interceptor(routeName)
    return this.pushPage<Result>(routeName, args)
  }

  private startedRouter(): Router {
    if (!this.router) throw new Error('you need init qRoute first')
    return this.router
  }
}

const notFound = () => new QException(404, '路由不存在', 'page not found')

type Pages = Router['pages']

function findByPath(path: string, args: PageArguments, pages: Pages): Destination | undefined {
  const routeName = appAddress + path
  return pages.has(routeName) ? { routeName, args } : undefined
}

function findByUrl(url: string, ownArgs: PageArguments, pages: Pages): Destination | undefined {
  // The query is decoded twice, here and as a query: callers escape their values twice.
  const decoded = decodeURIComponent(url)
  const { protocol, searchParams } = new URL(decoded)
  const args = { ...Object.fromEntries(searchParams), ...ownArgs }

  if (protocol === 'plumo:') {
    const [routeName = ''] = decoded.split('?', 1)
    return pages.has(routeName) ? { routeName, args } : undefined
  }
  return (
    findByAlias(args, pages) ?? { routeName: webView, args: { ...args, url: decoded }, isWeb: true }
  )
}

/** A web address may name the page of the app that shows the same. */
function findByAlias(args: PageArguments, pages: Pages): Destination | undefined {
  const { alias } = args
  if (alias == null) return undefined
  if (typeof alias !== 'string') throw new TypeError('"alias" must be a text')
  return pages.has(alias) ? { routeName: alias, args } : findByPath(alias, args, pages)
}

/** Without the values, some of which are secret. */
function typesOf(args: PageArguments): string {
  const types = Object.entries(args).map(([name, value]) => `${name}: ${typeof value}`)
  return `{${types.join(', ')}}`
}
