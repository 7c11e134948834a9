import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** The digest of a text or of bytes, in lower-case hexadecimal digits. */
export const md5Hex = (content: string | Uint8Array): string =>
  bytesToHex(md5(typeof content === 'string' ? utf8ToBytes(content) : content))
