/** Encrypted texts of this app, such as the tokens of a login. */

import { hostService, serviceContract } from '#platform/host_service.ts'

export interface SecureStorageService {
  read(key: string): Promise<string | null>
  /** Null removes the key. */
  write(key: string, value: string | null): Promise<void>
}

export const secureStorageChannel = serviceContract<SecureStorageService>(
  'plumo.host/secure_storage',
)
export const secureStorage = hostService(secureStorageChannel)
