/*
 * Follows one text from a missing font to its arrival, and counts how often it is drawn and how
 * often the project goes to the engine. Drawing and the engine call are mocked, while the queue
 * and the bookkeeping of ProjectBloc are real.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test, vi } from 'vitest'
import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import {
  drawTextPicture,
  hasFontOf,
} from '#app/pages/template/template_video/util/editor_text_tool.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { VoidSchema } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { MvAssetModelSchema } from '#proto/gen/template_pb.js'

// Without a factory, each function of the module becomes a mock, so loadFontOf returns at once and
// no font is downloaded.
vi.mock('#app/pages/template/template_video/util/editor_text_tool.ts')
vi.mock('#app/pages/video_editor/project/video_editor_project_utils.ts', () => ({
  openAllAssets: async (project: VideoProjectWrapper) => project,
}))
startDevice()

test('a text is drawn again when its font has come; until then it is not ready', async () => {
  const resDir = '/temporary/template'
  await files.writeText(`${resDir}/settings.json`, '{}')
  const sending = vi.spyOn(mvPreviewChannelApi, 'updateVideoProject')
  sending.mockResolvedValue(create(VoidSchema))
  vi.mocked(drawTextPicture).mockResolvedValue('/headline.png')
  // As this list isn't empty, reading the template keeps it instead of deriving the texts from the
  // settings.
  const editableTexts = [{ editTextId: 'headline' }]
  const project = new ProjectBloc(create(MvAssetModelSchema, { resDir, editableTexts }))

  vi.mocked(hasFontOf).mockReturnValue(false)
  await project.changeText({ id: 'headline', content: '新店开业' } as MvEditorTextInfo)
  // This sends the project for the first time; changeText has drawn the text but sent nothing.
  expect(await project.bringFonts()).toBe(false)
  expect(drawTextPicture).toHaveBeenCalledTimes(1)

  vi.mocked(hasFontOf).mockReturnValue(true)
  // The update finds the font, draws the text again and thereby changes the model, which causes
  // the second sending.
  await project.update()
  expect(drawTextPicture).toHaveBeenCalledTimes(2)
  expect(sending).toHaveBeenCalledTimes(2)
  expect(await project.bringFonts()).toBe(true)
  // The model is the same as the one last sent, so bringFonts sends nothing more.
  expect(sending).toHaveBeenCalledTimes(2)
})
