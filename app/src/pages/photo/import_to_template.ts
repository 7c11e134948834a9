import * as ReportMvEdit from '#app/logger/produce_report/report_mv_edit.ts'
import { importPicks } from '#app/pages/photo/import_picks.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import type { TakeOverPicks } from '#app/routers/photo_pick_pages.ts'
import { TransCodeType } from '#proto/gen/transcode_pb.js'

/** Makes a file of each pick for its slot, and hands the files over to the template. */
export async function importToTemplate(
  bloc: PhotoPickBloc,
  takeOver: TakeOverPicks<unknown>,
  closePicker: (result: unknown) => void,
): Promise<void> {
  if (!bloc.canImport) return
  await importPicks(bloc, {
    type: TransCodeType.TEMPLATE,
    // Items move up, since slots of a photo movie may have stayed empty between others.
    cropOf: (item, place) => bloc.cropFor(item, place),
    async use(crops, made) {
      ReportMvEdit.reportMvGenerateProcess('transcode_suceess')
      const model = {
        fromTemplate: true,
        ...bloc.settings.pickModel,
        pickedResult: bloc.picked.kept.map(({ media }) => media),
        cropInfoDataList: made.map((cropInfoTransCode, place) => ({
          cropInfoOrigin: crops[place] ?? cropInfoTransCode,
          cropInfoTransCode,
          replaced: false,
        })),
      }
      await takeOver(model, closePicker)
    },
  })
}
