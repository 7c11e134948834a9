/** The content types of files, as host and debug tools tell them to browsers. */

import { getMimeType, mimes } from 'hono/utils/mime'

const contentTypes = {
  ...mimes,
  heic: 'image/heic',
  m4a: 'audio/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime',
  wav: 'audio/wav',
}

/** Undefined for a name without a known ending. */
export const contentTypeOf = (path: string): string | undefined => getMimeType(path, contentTypes)
