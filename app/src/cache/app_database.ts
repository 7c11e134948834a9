/** Databases of the app: each is opened for the first who needs it, and stays open. */

import { Database } from '#platform/database.ts'
import { directories } from '#platform/files.ts'

export function appDatabase(name: string, create: readonly string[]): () => Promise<Database> {
  const path = `${directories.databases}/${name}`
  let opening: Promise<Database> | null = null
  return () => {
    opening ??= Database.open(path, { version: 1, create }).catch((error) => {
      opening = null // the next call tries again
      throw error
    })
    return opening
  }
}
