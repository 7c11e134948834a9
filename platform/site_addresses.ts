/** The product's host names, while no name service knows them. */

/** A host name, or "." and an ending of host names, to the origin that stands in for it. */
export type SiteAddresses = Readonly<Record<string, string>>

/** The same address at the origin that stands in for its host, or null where none does. */
export function standInAddress(url: URL, addresses: SiteAddresses): URL | null {
  for (const [name, origin] of Object.entries(addresses)) {
    if (url.hostname === name || (name.startsWith('.') && url.hostname.endsWith(name))) {
      return new URL(origin + url.pathname + url.search + url.hash)
    }
  }
  return null
}
