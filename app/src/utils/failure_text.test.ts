/*
 * Feeds errors from files, drafts, downloads and the browser to failureText, which gives a message
 * of its own for a known cause and the caller's text for the rest.
 */
import { expect, test } from 'vitest'
import { failureText } from '#app/utils/failure_text.ts'
import { UnreadableMediaError } from '#packages/bq_video_render/index.ts'
import { HttpFailure } from '#platform/http.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/**
 * Written out in full, so it must match the localized text that failureText uses for a lack of
 * room.
 */
const full = '手机剩余空间不足100M，请清理后重试'

// A DOMException carries a numeric code, 3 for HierarchyRequestError, which must not pass for a
// MediaFailure.
test.each([
  ['a file on a full phone', new PlatformException('ENOSPC'), full],
  ['a draft on a full phone', new PlatformException('SQLITE_FULL'), full],
  ['a download onto a full phone', new HttpFailure('noRoom', 'no space left'), full],
  ['a lost connection', new HttpFailure('socket', 'reset'), '请重试'],
  ['a missing file of the app', new PlatformException('ENOENT'), '请重试'],
  ['a number of the browser', new DOMException('no such thing', 'HierarchyRequestError'), '请重试'],
  [
    'a clip that has gone',
    new UnreadableMediaError('', MediaFailure.GONE, null),
    '素材已不存在，请更换素材',
  ],
  ['anything else', undefined, '请重试'],
])('tells the reason of %s', (_, error, text) => {
  expect(failureText(error, '请重试')).toBe(text)
})
