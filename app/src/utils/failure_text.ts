/** Messages for photos, films, songs or drafts that cannot be read or written. */

import { getString } from '#app/utils/tovi_localizations.ts'
import { failureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

const reasons: Readonly<Partial<Record<MediaFailure, string>>> = {
  [MediaFailure.GONE]: '素材已不存在，请更换素材',
  [MediaFailure.DAMAGED]: '素材已损坏，请更换素材',
  [MediaFailure.UNSUPPORTED]: '此手机无法解码该素材，请更换素材',
  [MediaFailure.NO_ROOM]: getString('vela_sd_storage_not_enough'),
  [MediaFailure.NO_GRAPHICS]: '浏览器缺少 WebGL 2，不能制作视频，请开启图形加速或更换浏览器',
  [MediaFailure.NO_SOUND_OUTPUT]: '没有声音输出，不能录音，请连接耳机或扬声器',
  [MediaFailure.NO_MICROPHONE]: '没有麦克风，不能录音，请连接麦克风',
}

const shortReasons: typeof reasons = {
  [MediaFailure.GONE]: '已不存在',
  [MediaFailure.DAMAGED]: '已损坏',
  [MediaFailure.UNSUPPORTED]: '无法解码',
}

/** The message for a film that a player cannot play, since players give no reason. */
export const kUnplayable = '视频无法播放，请选择其他素材'

/** The message for a failure; undefined where the cause is unknown. */
export const reasonText = (failure: MediaFailure): string | undefined => reasons[failure]

/** The failure in a few characters, for thumbnails and lists. */
export const shortReason = (failure: MediaFailure): string => shortReasons[failure] ?? '无法读取'

/** The reason that the error carries, or else the usual text. */
export const failureText = (error: unknown, usual: string): string =>
  reasonText(failureOf(error)) ?? usual

/** Whether a retry may succeed. A broken or missing file stays so. */
export const mayHelpToRetry = (failure: MediaFailure): boolean =>
  failure === MediaFailure.UNKNOWN || failure === MediaFailure.NO_ROOM
