/** Local stand-ins for the product's hosts, whose names are in no DNS. */

/** From a host name, or "." and the end of host names, to the origin of its stand-in. */
export type SiteAddresses = Readonly<Record<string, string>>

/** The same address at the stand-in for its host; null for other hosts. */
export function standInAddress(url: URL, addresses: SiteAddresses): URL | null {
  for (const [name, origin] of Object.entries(addresses)) {
    if (url.hostname === name || (name.startsWith('.') && url.hostname.endsWith(name))) {
      return new URL(origin + url.pathname + url.search + url.hash)
    }
  }
  return null
}
