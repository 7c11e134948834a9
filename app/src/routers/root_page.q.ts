/** The route table: every page that can be opened by URL, and its arguments. */

import { type AppPage, page } from '#app/routers/app_page.tsx'
import { openMicroMovie } from '#app/routers/open_micro_movie.ts'
import { showCases, showCreation, showHotVideos, showLogin } from '#app/routers/places_for_links.ts'
import {
  callback,
  choice,
  flag,
  id,
  integer,
  list,
  object,
  record,
  text,
  webAddress,
} from '#packages/qrouter_generator/index.ts'

/**
 * Maps each URL to its page. `startPages` hands the table to the navigator, and `loginInterceptor`
 * looks up `needsLogin` in it by the same key, so a key must match exactly the name that the
 * openers push. Each `load` wraps its `import()` in a function, so that building the table loads
 * no page module. `openForLink` stands at pages whose data a link cannot carry, and leads the user
 * to a place where they can go on.
 */
export const kRoutes: ReadonlyMap<string, AppPage> = new Map(
  Object.entries({
    'plumo://dock/about': page({ load: () => import('#app/pages/mine/about_page.tsx') }),
    'plumo://dock/accountSetting': page({
      // `loginInterceptor` finds `needsLogin` here. If `checkLogin` then resolves with false, the
      // push rejects with code 6001 and this page does not open.
      load: () => import('#app/pages/mine/user_info_page.tsx'),
      needsLogin: true,
    }),
    'plumo://dock/afflatusSearch': page({
      load: () => import('#app/pages/afflatus/afflatus_search.tsx'),
    }),
    'plumo://dock/afflatusSearchResultPage': page({
      load: () => import('#app/pages/afflatus/afflatus_search_result_page.tsx'),
      arguments: { searchKeyWords: text },
    }),
    'plumo://dock/analyseAccount': page({
      load: () => import('#app/pages/analyze/account/analyse_account_list_page.tsx'),
      transition: 'none',
      arguments: { accountId: id, accountName: text },
    }),
    'plumo://dock/analyseDetail': page({
      load: () => import('#app/pages/analyze/detail/analyse_detail_page.tsx'),
      arguments: { photoId: id, accountName: text },
    }),
    'plumo://dock/caseDetail': page({
      load: () => import('#app/pages/afflatus/case_detail_page.tsx'),
      arguments: { model: object },
      openForLink: showCases,
    }),
    'plumo://dock/college/courseDetail': page({
      load: () => import('#app/pages/college/college_course_detail_page.tsx'),
      arguments: { lessonId: id },
    }),
    'plumo://dock/college/courseList': page({
      // The one argument `args` holds both fields, so callers nest them instead of passing
      // `categoryName` and `categoryId` side by side.
      load: () => import('#app/pages/college/college_course_list_page.tsx'),
      arguments: { args: record({ categoryName: text, categoryId: id }) },
    }),
    'plumo://dock/college/courseLiveList': page({
      load: () => import('#app/pages/live/live_course_list_page.tsx'),
    }),
    'plumo://dock/college/liveDetail': page({
      // Has no `needsLogin`: a link such as `?lessonId=7` opens it for users without a login too,
      // though `openLink` first waits for the stored login.
      load: () => import('#app/pages/live/college_live_detail_page.tsx'),
      arguments: { lessonId: id },
    }),
    'plumo://dock/common/photoPick': page({
      // Shared by `openEditorPicker`, `openClipPicker` and `openMicroMoviePicker`. Of these, only
      // `openClipPicker` passes `addClips`, and it leaves out `logParams`, so the page has to cope
      // without either. A flag must be well formed: `fromPickedMedia=x` makes the push reject with
      // a TypeError.
      load: () => import('#app/pages/photo/common_photo_pick.tsx'),
      transition: 'fromBottom',
      arguments: {
        pickModel: object,
        pickMode: choice,
        tabMode: choice,
        pickType: choice,
        fromPickedMedia: flag,
        addClips: callback,
        logParams: object,
      },
      openForLink: showCreation,
    }),
    'plumo://dock/commonVideoPlayPage': page({
      load: () => import('#app/pages/video_player/common_video_play_page.tsx'),
      arguments: {
        videoUrl: text,
        coverUrl: text,
        duration: integer,
        width: integer,
        height: integer,
        photoId: id,
      },
    }),
    'plumo://dock/course': page({ load: () => import('#app/pages/home/course_page.tsx') }),
    'plumo://dock/crop': page({
      // `openCropForPick` sends just `cropInfo` and `needTransCode`, so the other arguments can be
      // absent.
      load: () => import('#app/pages/media/crop/crop_widget.tsx'),
      transition: 'fromBottom',
      arguments: {
        cropInfo: object,
        needTransCode: flag,
        cropReportCallBack: callback,
        mvAssetModel: object,
        selectIndex: integer,
      },
      openForLink: showCreation,
    }),
    'plumo://dock/editorMusicPage': page({
      // Takes no arguments, yet a link leads to the creation tab instead of opening the page on
      // its own.
      load: () => import('#app/pages/video_editor/music/music_main_page.tsx'),
      transition: 'fromBottom',
      openForLink: showCreation,
    }),
    'plumo://dock/export': page({
      // These names are the fields of `PreparedExport`, which `openExport` spreads into the push;
      // rename them in both places together. `deleteDraft` is absent for templates.
      load: () => import('#app/pages/video_editor/export/page_mv_export.tsx'),
      transition: 'fromBottom',
      arguments: {
        coverImage: object,
        coverSize: object,
        type: choice,
        sessionID: text,
        projectWrapper: object,
        deleteDraft: callback,
      },
      openForLink: showCreation,
    }),
    'plumo://dock/feedback': page({ load: () => import('#app/pages/mine/feedback_page.tsx') }),
    'plumo://dock/login': page({ load: () => import('#app/pages/mine/login/login_page.tsx') }),
    'plumo://dock/microMovie': page({
      // `openMicroMovie` sends the index as a string, since `pushNamed` carries it like a URL
      // does: sample 2 arrives as '2' and is declared as an integer here.
      load: () => import('#app/pages/creation/micro_movie_instruction_page.tsx'),
      transition: 'fromBottom',
      arguments: { defaultIndex: integer },
    }),
    'plumo://dock/microMovie/upload': page({
      load: () => import('#app/pages/creation/micro_movie_upload_page.tsx'),
      arguments: { mediaList: list, chooseMaxScale: flag },
      // Wrapped in a function because `openMicroMovie` needs a sample. Index 0 opens the page of
      // samples, from where the user can start a film; that page has no `openForLink`, so the
      // redirect ends there.
      openForLink: () => openMicroMovie(0),
    }),
    'plumo://dock/multiUser': page({
      // The users to choose from are a list in memory, so a link starts at the login page instead.
      load: () => import('#app/pages/mine/login/multi_user_page.tsx'),
      arguments: { users: list },
      openForLink: showLogin,
    }),
    'plumo://dock/music/classifyDetail': page({
      // In this record `id` is shorthand: the field's name and the kind of its value are the same
      // word.
      load: () => import('#app/pages/video_editor/music/music_classify_detail_page.tsx'),
      arguments: {
        classify: record({ id, name: text, englishName: text, coverUrl: text }),
      },
      openForLink: showCreation,
    }),
    'plumo://dock/mvEditTextPage': page({
      load: () =>
        import('#app/pages/template/template_video/pages/preview/pm_mv_edit_text_page.tsx'),
      transition: 'fromBottom',
      arguments: { textInfo: object, save: callback },
      openForLink: showCreation,
    }),
    'plumo://dock/mvList': page({
      // Opened in two ways: `openTemplates` sends `mvInfos` with `indexInList`, while
      // `openTemplateList` sends `list` alone. The argument named `list` is a `PagedList`, thus of
      // the kind `object`, whereas `mvInfos` is a plain array.
      load: () => import('#app/pages/creation/creation_page.tsx'),
      transition: 'fromBottom',
      arguments: { indexInList: integer, mvInfos: list, list: object },
      openForLink: showCreation,
    }),
    'plumo://dock/photo/preview': page({
      load: () => import('#app/pages/photo/photo_preview.tsx'),
      arguments: { media: object, needShowAdd: flag, pickType: choice, scale: flag },
      openForLink: showCreation,
    }),
    'plumo://dock/photoPick': page({
      // `openTemplatePicker` and `openBatchReplacePicker` send `pickModel` and `takeOver`.
      // `openReplacementPicker` sends `replaceableAsset` instead and gets the pick as the page's
      // result, so the mode decides which arguments are there.
      load: () => import('#app/pages/photo/photo_pick.tsx'),
      transition: 'fromBottom',
      arguments: {
        pickModel: object,
        pickMode: choice,
        tabMode: choice,
        replaceableAsset: object,
        pickType: choice,
        takeOver: callback,
        logPageName: text,
      },
      openForLink: showCreation,
    }),
    'plumo://dock/playVideo': page({
      load: () => import('#app/pages/template/common_play_video_page.tsx'),
      arguments: { url: text, actionWidget: object },
    }),
    'plumo://dock/prefessionSetting': page({
      // Besides the account settings, the only page that needs a login.
      load: () => import('#app/pages/mine/prefession_preference.tsx'),
      needsLogin: true,
    }),
    'plumo://dock/preview/edittextPage': page({
      load: () =>
        import('#app/pages/template/template_video/pages/preview/preview_edit_text_page.tsx'),
      transition: 'fromBottom',
      arguments: { project: object, pictures: list },
      openForLink: showCreation,
    }),
    'plumo://dock/previewPage': page({
      // `openTemplatePreview` opens this one with `pushPage` rather than `pushWithObjects`, so
      // that it covers the page below at once.
      load: () => import('#app/pages/template/template_video/pages/preview/preview_page.tsx'),
      arguments: { mvAssetModel: object },
      openForLink: showCreation,
    }),
    'plumo://dock/setting': page({ load: () => import('#app/pages/mine/setting_page.tsx') }),
    'plumo://dock/singleVideoFullScreenWrapper': page({
      load: () => import('#app/pages/video_player/single_video_full_screen_wrapper.tsx'),
      arguments: { index: integer, tab: text, videoDetailInterface: object, pageName: text },
      openForLink: showHotVideos,
    }),
    'plumo://dock/video/editor': page({
      // Gets either `pickedMedia` with `scaleType`, for a new project, or `videoProjectWrapper`,
      // for a draft. A bare link has neither and leads to the creation tab.
      load: () => import('#app/pages/video_editor/video_editor_page.tsx'),
      transition: 'fromBottom',
      arguments: { pickedMedia: list, scaleType: choice, videoProjectWrapper: object },
      openForLink: showCreation,
    }),
    'plumo://dock/video/editorCover': page({
      // Has no arguments because it edits the cover of the project that is open. A link cannot
      // count on an open project, hence `openForLink`.
      load: () => import('#app/pages/video_editor/cover/video_editor_cover_page.tsx'),
      openForLink: showCreation,
    }),
    'plumo://dock/video/editorCoverAdd': page({
      // `openCoverStyles` passes `title` even when it is undefined, for a cover that has no title
      // yet.
      load: () => import('#app/pages/video_editor/cover/video_editor_cover_add_page.tsx'),
      transition: 'fromBottom',
      arguments: { title: object },
      openForLink: showCreation,
    }),
    'plumo://dock/video/editorCoverAddText': page({
      // `openCoverText` fills only `title`, so `subTitle` may be missing from the record.
      load: () => import('#app/pages/video_editor/cover/video_editor_cover_add_text_page.tsx'),
      transition: 'fromBottom',
      arguments: { initialInfo: record({ title: text, subTitle: text }) },
      openForLink: showCreation,
    }),
    'plumo://dock/videoFullScreenPlay': page({
      load: () => import('#app/pages/video_player/video_full_screen_play.tsx'),
      arguments: { videoDetailInterface: object, videos: list, pageName: text },
      openForLink: showHotVideos,
    }),
    'plumo://dock/videoFullScreenPlayWrapper': page({
      // Needs the video objects themselves, so a link ends at the hot videos of the inspiration
      // tab.
      load: () => import('#app/pages/video_player/video_full_screen_play_wrapper.tsx'),
      arguments: {
        videoDetailInterface: object,
        video: object,
        pageName: text,
        index: integer,
        tab: text,
      },
      openForLink: showHotVideos,
    }),
    'plumo://dock/webView': page({
      // The kind `webAddress` is stricter than `text`: a `javascript:` URL is refused with a
      // TypeError before the page opens. A web link without an alias, such as the bare address of
      // the site, opens here as well.
      load: () => import('#app/pages/web/web_page.tsx'),
      arguments: { url: webAddress, pageName: text, pageParams: object },
    }),
    '/': page({ load: () => import('#app/pages/index/index_page.tsx') }),
  }),
)
