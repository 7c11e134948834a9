/** The host's services that the app calls, except for the one in platform_api.ts. */

import { createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { ImageChannel, PhotoPickChannel, VideoProjectChannel } from '#proto/gen/media_pb.js'
import { MvPreviewChannel } from '#proto/gen/template_preview_pb.js'
import { ResourceChannel } from '#proto/gen/template_resource_pb.js'
import { TransCodeChannel } from '#proto/gen/transcode_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'

/**
 * These clients carry calls from the app to the host. What the host reports by itself arrives
 * through the streams in host_reports.ts.
 */
export const videoEditorChannelApi = createRpcClient(VideoEditorChannel)
export const mvPreviewChannelApi = createRpcClient(MvPreviewChannel)
/**
 * Built from template_resource.proto, whose callbacks arrive as ResourceService. The callback
 * service of the same name in download.proto is another one and feeds DownloadResourceService.
 */
export const mvResourceChannelApi = createRpcClient(ResourceChannel)
/**
 * The matching callbacks arrive through TranscodeService.
 */
export const transCodeChannelApi = createRpcClient(TransCodeChannel)
/**
 * This client and the two below share one generated module, so importing any of them loads the
 * messages of all three.
 */
export const imageChannelApi = createRpcClient(ImageChannel)
export const photoPickChannelApi = createRpcClient(PhotoPickChannel)
export const videoProjectChannelApi = createRpcClient(VideoProjectChannel)
