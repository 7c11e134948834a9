/**
 * The host's reports on its long-running work: a stream for each kind, without replay for late
 * subscribers.
 */

import type { DescService, MessageShape } from '@bufbuild/protobuf'
import { type Observable, Subject } from 'rxjs'
import { addService } from '#packages/plumo_grpcx/index.ts'
import { ResourceCallbackChannel as DownloadCallbackChannel } from '#proto/gen/download_pb.js'
import { PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { ResourceCallbackChannel } from '#proto/gen/template_resource_pb.js'
import { TransCodeCallBackChannel } from '#proto/gen/transcode_pb.js'
import { VideoExportCallback } from '#proto/gen/video_export_pb.js'

/** The state of the running preview, in the editor or of a template. */
export const PlayStateService = reportsTo(PreviewCallbackChannel)
/** The download and unpacking of a template's archive. */
export const ResourceService = reportsTo(ResourceCallbackChannel)
export const VideoExportService = reportsTo(VideoExportCallback)
export const TranscodeService = reportsTo(TransCodeCallBackChannel)
/** The download of single resource files, such as effects. */
export const DownloadResourceService = reportsTo(DownloadCallbackChannel)

type Reports<Service extends DescService> = {
  readonly [Name in keyof Service['method']]: Observable<
    MessageShape<Service['method'][Name]['input']>
  >
}

function reportsTo<Service extends DescService>(service: Service): Reports<Service> {
  const streams = service.methods.map(({ localName }) => [localName, new Subject()])
  const reports = Object.fromEntries(streams)
  const methods = service.methods.map(({ localName }) => [
    localName,
    (report: unknown) => reports[localName].next(report),
  ])
  addService(service, Object.fromEntries(methods))
  return reports
}
