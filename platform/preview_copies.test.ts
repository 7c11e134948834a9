/*
 * Checks that clearing the copies hides a missing service but passes on a failed deletion.
 */
import { expect, test } from 'vitest'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { previewCopies, previewCopiesChannel } from '#platform/preview_copies.ts'

test('a phone that keeps no copies has none to clear, but one that cannot clear them says so', async () => {
  const [app, host] = linkPair()
  connectHost(app)
  // Nobody serves the channel yet, so the MissingPluginException has to be swallowed here.
  await previewCopies.clear()
  serveHostService(previewCopiesChannel, host, {
    clear: () => Promise.reject(new Error('the disk is read-only')),
  })
  await expect(previewCopies.clear()).rejects.toThrow('read-only')
})
