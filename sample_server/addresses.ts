/**
 * Content names the server's own files and pages by path, since nobody knows the port before the
 * server listens; every reply then carries whole addresses.
 */

export type OwnAddress = `own:/${string}`

export const filesFolder = '/udata/pkg/BQ-PLUMO'

export const ownPage = (path: string): OwnAddress => `own:${path as `/${string}`}`
export const ownFile = (name: string): OwnAddress => ownPage(`${filesFolder}/${name}`)

/** Where a web page of this server finds it. */
export const pathOf = (address: OwnAddress) => address.slice('own:'.length)

/** The JSON text of a value, with each own address made whole. */
export function jsonWithAddresses(value: unknown, origin: string): string {
  return JSON.stringify(value, (_key, part) =>
    typeof part === 'string' && part.startsWith('own:/')
      ? origin + pathOf(part as OwnAddress)
      : part,
  )
}
