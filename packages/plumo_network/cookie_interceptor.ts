/** Gives each call its cookies: those of the app, those of the request, and those of the server. */

import type { CookieJar } from 'tough-cookie'
import type { NetworkRequest } from '#packages/plumo_network/http_model.ts'
import type {
  HttpCall,
  HttpInterceptor,
  NetworkReply,
} from '#packages/plumo_network/interceptor.ts'

export type AppCookieValues = Readonly<Record<string, string | null>>

export interface AppCookies {
  /**
   * The app's own cookies as they are now, always all of them. Null takes a cookie away, also one
   * that a server has set under this name.
   */
  readonly cookieCallback: () => AppCookieValues
  /** "." and the domain that shares the app's cookies; null for the host of the request alone. */
  readonly cookieDomainCallback: (request: NetworkRequest) => string | null
}

export class CookieInterceptor implements HttpInterceptor {
  /**
   * The cookies that servers have set. The app's own never go in, so none can outlive a logout
   * here.
   */
  private jar: CookieJar | undefined
  /** The domains and hosts that get the app's cookies, with downloads too. */
  private readonly appSites = new Set<string>()

  constructor(private readonly app: AppCookies) {}

  async onRequest({ request, url, headers }: HttpCall): Promise<undefined> {
    // The list of all public domains makes the library large; the first screen need not wait for it.
    const { CookieJar, domainMatch, getPublicSuffix } = await import('tough-cookie')
    const host = new URL(url).hostname
    if (request) {
      const domain = this.app.cookieDomainCallback(request)?.replace(/^\./, '') ?? ''
      const isShared = getPublicSuffix(domain, { allowSpecialUseDomain: true, ignoreError: true })
      // Only the host itself where its parent domain has other owners too, or where it is an IP
      // address.
      this.appSites.add(isShared ? domain : host)
    }
    const getsAppCookies = [...this.appSites].some((site) => domainMatch(host, site))

    this.jar ??= new CookieJar()
    const cookies = new Map((await this.jar.getCookies(url)).map(({ key, value }) => [key, value]))
    for (const [name, value] of Object.entries(this.app.cookieCallback())) {
      if (value === null) cookies.delete(name)
      else if (getsAppCookies) cookies.set(name, value)
    }
    for (const [name, value] of Object.entries(request?.fields?.cookies ?? {})) {
      if (value === null) cookies.delete(name)
      else cookies.set(name, value)
    }
    headers.delete('cookie')
    if (cookies.size > 0) {
      headers.set('cookie', [...cookies].map(([name, value]) => `${name}=${value}`).join('; '))
    }
  }

  async onReply({ headers, url }: NetworkReply): Promise<void> {
    for (const cookie of headers.getSetCookie()) {
      await this.jar?.setCookie(cookie, url, { ignoreError: true })
    }
  }
}
