/**
 * The names of pages, clicked actions and exposed elements. The statistics know them by these
 * texts, the misspelt ones too.
 */

// General
export const kLoginType = 'LOGIN_TYPE'
/**
 * Texts for exposed elements end in ELEMENT. This one extends the text of the page
 * kPageAfflatusAD, so a search for that page's text finds this one as well.
 */
export const kElementGoodAD = 'INSPIRATION_GOOD_AD_ELEMENT'
export const kElementProduct = 'DUDU_CREATIVE_PRODUCT_ELEMENT'

// Home page
export const kActionToviHotMore = 'HOME_TOVI_HOT_MORE'
export const kActionReportMore = 'HOME_GOOD_REPORT_MORE'
export const kActionGoodAdMore = 'HOME_GOOD_AD_MORE'
/**
 * The partner of kActionEasyMovie, although the name says GoodMovie: both texts contain
 * EASY_MOVIE. In the other five pairs of this group the names match too, and the "more" text is
 * the card's text with _MORE added.
 */
export const kActionGoodMovieMore = 'HOME_EASY_MOVIE_MORE'
export const kActionGoodCourseMore = 'HOME_GOOD_COURSE_MORE'
export const kActionGoodCaseMore = 'HOME_GOOD_CASE_MORE'
export const kActionToviHot = 'HOME_TOVI_HOT'
export const kActionGoodReport = 'HOME_GOOD_REPORT'
export const kActionGoodAd = 'HOME_GOOD_AD'
export const kActionEasyMovie = 'HOME_EASY_MOVIE'
export const kActionGoodCourse = 'HOME_GOOD_COURSE'
export const kActionGoodCase = 'HOME_GOOD_CASE'
export const kActionHomeButton = 'HOME_BUTTON'
export const kActionHomeBanner = 'HOME_BANNER'

// Inspiration tab
export const kActionClickAfflatusToviHotCard = 'INSPIRATION_TOVI_HOT_CARD'
export const kActionClickAfflatusToviHotButton = 'INSPIRATION_TOVI_HOT_BUTTON'
export const kActionClickAfflatusToviHotTag = 'INSPIRATION_TOVI_HOT_TAG'
/**
 * A page's text is the common beginning of the texts for actions on it: INSPIRATION_TOVI_HOT
 * starts those of its card, button and tag. Compare whole texts, since a match by prefix would
 * count the clicks as visits to the page.
 */
export const kPageAfflatusToviHot = 'INSPIRATION_TOVI_HOT'
export const kActionClickAfflatusCaseCard = 'INSPIRATION_GOOD_CASE_CARD'
export const kActionClickAfflatusCaseTag = 'INSPIRATION_GOOD_CASE_TAG'
export const kPageAfflatusCase = 'INSPIRATION_GOOD_CASE'
export const kActionClickAfflatusADSearch = 'INSPIRATION_GOOD_AD_SEARCH'
export const kActionClickAfflatusADCard = 'INSPIRATION_GOOD_AD_CARD'
export const kActionClickAfflatusADTag = 'INSPIRATION_GOOD_AD_TAG'
export const kPageAfflatusAD = 'INSPIRATION_GOOD_AD'

// Editor sound panels
export const kActionClickMusicVolumeBtn = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_MUSIC'
export const kActionClickEffectVolumeBtn = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_EFFECT'
/**
 * QUXIAO is the Chinese word for "cancel" in Latin letters. The confirming partner below ends in
 * the English CONFIRM, so the two cannot be found by one pattern of endings.
 */
export const kActionClickRecordDeleteCancel =
  'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_DELETE_QUXIAO'
export const kActionClickRecordDeleteConfirm =
  'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_DELETE_CONFIRM'
/**
 * Confirms the volume itself, while kActionClickRecordDeleteConfirm has DELETE before CONFIRM.
 * kActionClickVideoEditVolumeSure is yet another action, with a CLICK_ prefix and SURE at its end.
 */
export const kActionClickRecordVolumeConfirm = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_CONFIRM'
/**
 * The texts of this group have no CLICK_ prefix, though the names say Click; those of the editor
 * panels further down have it. The prefix is therefore no test for whether a record is a click.
 */
export const kActionClickRecordVolumeBtn = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME'
export const kActionClickChangerClose =
  'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_RECORD_VOICE_CHANGE_CLOSED'
export const kActionClickChangerConfirm =
  'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_RECORD_VOICE_CHANGE_CONFIRM'
export const kActionClickRecordChanger = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_RECORD_VOICE_CHANGE'
export const kActionClickRecordConfirm = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_RECORD_CONFIRM'
export const kActionClickRecordBtn = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_RECORD'

// Mine video card
export const kActionClickMyVideoShare = 'CLICK_DUDU_CREATIVE_PRODUCT_MY_VIDEO_SHARE'
export const kActionClickMyVideoMore = 'CLICK_DUDU_CREATIVE_PRODUCT_MY_VIDEO_MORE'

// Editor panels
export const kActionClickVideoEditNextTrack = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_NEXT'
/**
 * Partner of the NEXT text above: the text says PREVIEW where the name says PrevTrack. The page of
 * the template preview is a different text, kPageProductPhotoEdit.
 */
export const kActionClickVideoEditPrevTrack = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_PREVIEW'
export const kActionClickVideoEditReorder = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_ORDER'
export const kActionClickVideoEditCopy = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_COPY'
export const kActionClickVideoEditCut = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CUT'
/**
 * In the editor's panels APPLY at the end goes with the names that say "all", and SURE with those
 * that confirm a panel. Beauty, transition, speed and music each have such a pair.
 */
export const kActionClickVideoEditBeautyAll = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_BEAUTY_APPLY'
export const kActionClickVideoEditVideoEffectSure =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VIDEO_EFFECT_SURE'
export const kActionClickVideoEditBeautySure = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_BEAUTY_SURE'
export const kActionClickVideoEditBeautySelect =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_BEAUTY_SELECT'
export const kActionClickVideoEditWordAddSure =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_WORD_ADD_SURE'
export const kActionClickVideoEditWordAdd = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_WORD_ADD'
/**
 * The texts call a transition CHANGE: opening is CHANGE, confirming CHANGE_SURE and applying to
 * all clips CHANGE_APPLY. The voice changer also uses CHANGE, but after RECORD_VOICE.
 */
export const kActionClickVideoEditTransitionConfirm =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CHANGE_SURE'
export const kActionClickVideoEditTransitionToAll =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CHANGE_APPLY'
/**
 * The speed panel's texts are built on CUT and end in BOT: TONE for the pitch, SURE for the
 * confirmed speed, and APPLY in kActionClickVideoEditSpeedApplyToAll at the end of the list. The
 * plain CUT text belongs to kActionClickVideoEditCut.
 */
export const kActionClickVideoEditSpeedPitch = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CUT_TONE_BOT'
export const kActionClickVideoEditSpeedChange =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CUT_SURE_BOT'
export const kActionClickVideoEditOrderClose = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_ORDER_CLOSED'
export const kActionClickVideoEditOrderSure = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_ORDER_SURE'
export const kActionClickVideoEditAdd = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_ADD'
export const kActionClickVideoEditMusicEditMusic = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC'
export const kActionClickVideoEditMusicEditEffect =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_EFFECT'
/**
 * Cancelling and confirming a deletion differ by WIN_ in the text: MUSIC_DELETE here,
 * MUSIC_WIN_DELETE for the confirmed one. The volume pair follows the same pattern, so go by the
 * constant's name and not by the text when choosing one.
 */
export const kActionClickVideoEditMusicDeleteCancel =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_DELETE'
export const kActionClickVideoEditVolumeDeleteCancel =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_DELETE'
export const kActionClickVideoEditMusicDeleteSure =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_WIN_DELETE'
export const kActionClickVideoEditVolumeDeleteSure =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_WIN_DELETE'
/**
 * One letter apart from kActionClickVideoEditMusicSure at the end of the list, but with another
 * text: MUSIC_SURE here, SOUND_SURE there. Swapping them would move clicks from one action to the
 * other without any error from the compiler.
 */
export const kActionClickVideoEditMusicSures = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_SURE'
export const kActionClickVideoEditVolumeSure = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_VOLUME_SURE'
export const kActionClickVideoEditMusicRe = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_RE'
/**
 * Belongs to music, which just the text tells; the "to all" constants for transition, speed and
 * beauty name their panel.
 */
export const kActionClickVideoEditApplyToAll = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_APPLY'
export const kActionClickVideoEditMusicSkuType =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_SKU_TYPE'
export const kActionClickVideoEditMusicSkuClose =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_SKU_CLOSED'
export const kActionClickVideoEditMusicSkuUse =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_SKU_USE'
/**
 * The page's text is that of its three actions without CLICK_ and without the last word, so TYPE,
 * CLOSED and USE can be traced back to this page.
 */
export const kPageProductVideoEditMusicSku = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_SKU'
export const kActionClickVideoEditMusicVolu = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_VOLU'

// Export page and cover pages
export const kPageProductVideoEditDone = 'DUDU_CREATIVE_PRODUCT_ORI_EDIT_DONE'
export const kAcitonClickVideoEditCoverWord = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER_TAG_WORD'
export const kAcitonClickVideoEditCoverTag = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER_TAG'
export const kAcitonClickVideoEditCoverDone = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER_DONE'
export const kAcitonClickVideoEditCoverClose = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER_CLOSED'
export const kAcitonClickVideoEditCoverStyle = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER_STYLE'
/**
 * The same text with CLICK_ in front is kActionClickVideoEditCover, the tap in the editor. The
 * "done" page and kActionClickVideoEditDone form such a pair too: one records the tap, the other
 * the page.
 */
export const kPageProductVideoEditCover = 'DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER'

// Editor screen
export const kActionClickTransition = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CHANGE'
export const kActionClickVideoEditBeauty = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_BEAUTY'
export const kActionClickVideoEditWord = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_WORD'
export const kActionClickVideoEditSplit = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_SPLIT'
export const kActionClickVideoEditCover = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_COVER'
export const kActionClickVideoEditDone = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_DONE'
/**
 * This action and the draft below have no CLICK_ prefix, unlike the other clicks of this group.
 */
export const kActionClickVideoEditBackBot = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_BACN_BOT'
export const kActionClickVideoEditDraft = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_DRAFT'
export const kActionClickVideoEditClose = 'CLICK_DUDU_CREATIVE_PRODUCT_ORI_EDIT_CLOSED'
export const kActionClickVideoEditMusicAdd = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_MUSIC_ADD'
/**
 * The editor's texts come in two families: most begin with PHOTO_EDIT, as this page does, while
 * cover, done and close use ORI_EDIT. A query for the whole editor needs both.
 */
export const kPageProductVideoEdit = 'DUDU_CREATIVE_PRODUCT_PHOTO_EDIT'

// College and live lessons
export const kActionClickLiveDetailBack = 'DUDU_CREATIVE_CONTENT_LIVE_DETAIL_BACK'
/**
 * The texts for live lessons carry no CLICK_, whereas those for recorded courses below do. The two
 * sets share this section but need different patterns.
 */
export const kLiveActionVideoPlayDuration = 'DUDU_CREATIVE_CONTENT_LIVE_DETAIL_PLAY_DURATION'
export const kActionClickLiveDetailTag = 'DUDU_CREATIVE_CONTENT_LIVE_DETAIL_BUTTON'
export const kPageCreativeContentLiveDetail = 'DUDU_CREATIVE_CONTENT_LIVE_DETAIL'
export const kActionClickLiveLessonListTab = 'DUDU_CREATIVE_CONTENT_LIVE_LIST_BUTTON'
export const kPageCreativeContentLiveList = 'DUDU_CREATIVE_CONTENT_LIVE_LIST'
export const kActionClickLiveLessonMore = 'DUDU_CREATIVE_CONTENT_LIVE_MORE'
/**
 * The shortest live text, and the beginning of all the others about live lessons, the pages
 * included; here above all, compare whole texts.
 */
export const kActionClickLiveLessonCard = 'DUDU_CREATIVE_CONTENT_LIVE'
export const kActionClickCourseItem = 'CLICK_DUDU_CREATIVE_CONTENT_LIST_COURSE'
export const kActionClickCourseIndustryItem = 'CLICK_DUDU_CREATIVE_CONTENT_LIST_INDUSTRY'
export const kActionClickCourseMore = 'CLICK_DUDU_CREATIVE_CONTENT_COURSE_MORE'
export const kActionClickCourseIndustryMore = 'CLICK_DUDU_CREATIVE_CONTENT_INDUSTRY_MORE'
export const kPageCreativeContent = 'DUDU_CREATIVE_CONTENT'
export const kActionClickCourseDetail = 'CLICK_DUDU_CREATIVE_CONTENT_COURSE_DETAIL'
export const kPageCreativeCourseContentDetail = 'DUDU_CREATIVE_CONTENT_COURSE_DETAIL'
export const kActionClickIndustrySelectionCourse = 'CLICK_DUDU_CREATIVE_CONTENT_INDUSTRY'
/**
 * The page and the click that goes with it, kActionClickIndustrySelectionCourse, differ by CLICK_
 * alone. kActionClickAutorityCourse and kPageAutorityCourseList are paired in the same way.
 */
export const kPageIndustrySelectionCourseList = 'DUDU_CREATIVE_CONTENT_INDUSTRY'
export const kActionClickAutorityCourse = 'CLICK_DUDU_CREATIVE_CONTENT_COURSE'
export const kPageLiveDetailSend = 'DUDU_CREATIVE_CONTENT_LIVE_DETAIL_SEND'
export const kPageCourseLiveListReviewCard = 'DUDU_CREATIVE_CONTENT_LIVE_REVIEW_CARD'
export const kPageCourseLiveListCard = 'DUDU_CREATIVE_CONTENT_LIVE_LIST_CARD'
export const kPageAutorityCourseList = 'DUDU_CREATIVE_CONTENT_COURSE'

// One-click micro film
export const kActionClickMyMicroFilmDelete = 'CLICK_DUDU_CREATIVE_MY_TAB_SFLIM_DETATE'
export const kActionClickMyMicroFilmDownload = 'CLICK_DUDU_CREATIVE_MY_TAB_SFLIM_DOWN'
/**
 * The one text here with SFILM; the others about micro films have SFLIM. A search for either
 * spelling misses part of them, and changing one would cut its records off from the earlier ones.
 */
export const kPageMyMicroFilm = 'DUDU_CREATIVE_MY_SFILM'
export const kActionClickProductMicroFilmEditDoing =
  'CLICK_DUDU_CREATIVE_PRODUCT_SFLIM_EDIT_DOING_BOTTON'
export const kActionClickProductMicroFilmEditClose =
  'CLICK_DUDU_CREATIVE_PRODUCT_SFLIM_EDIT_CLOSED_BOTTON'
export const kPageProductMicroFilmEdit = 'DUDU_CREATIVE_PRODUCT_SFLIM_EDIT'
/**
 * The upload pages put BOTTON before CLOSED, the edit pages after it: UPLOAD_BOTTON_CLOSED but
 * EDIT_CLOSED_BOTTON. The template texts below do the same, so a text cannot be derived from its
 * neighbour by replacing a word.
 */
export const kActionClickProductMicroFilmUploadClose =
  'CLICK_DUDU_CREATIVE_PRODUCT_SFLIM_UPLOAD_BOTTON_CLOSED'
export const kPageProductMicroFilmUpload = 'DUDU_CREATIVE_PRODUCT_SFLIM_UPLOAD'
export const kActionClickProductMicroFilmBegin = 'CLICK_DUDU_CREATIVE_PRODUCT_SFLIM_BEGIN'
export const kPageProductMicroFilm = 'DUDU_CREATIVE_PRODUCT_SFLIM'

// Template photo video
export const kActionClickProductPhotoEditClose =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CLOSED_BOTTON'
/**
 * Shares its beginning, CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT, with the editor's panels. What
 * sets the three template texts apart is BOTTON at the end.
 */
export const kActionClickProductPhotoEditDoing =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_DOING_BOTTON'
export const kActionClickProductPhotoEditDone = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_DONE_BOTTON'
export const kActionClickProductPhotoClose =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_UPLOAD_BOTTON_CLOSED'
export const kActionClickProductPhotoUpload =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_UPLOAD_BOTTON_UPLOAD'
export const kPageProductPhotoUpload = 'DUDU_CREATIVE_PRODUCT_PHOTO_UPLOAD'

// Mine tab
export const kActionClickCreativeMyVideo = 'CLICK_DUDU_CREATIVE_MY_TAB_SFLIM'
export const kActionClickCreativeMyDelete = 'CLICK_DUDU_CREATIVE_MY_TAB_VIDEO'
export const kPageCreativeMy = 'DUDU_CREATIVE_MY'

// Creation tab and template pages
export const kActionClickProductMicroFilm = 'CLICK_DUDU_CREATIVE_PRODUCT_TAB_SFLIM'
export const kActionClickProductVideosCard = 'CLICK_DUDU_CREATIVE_PRODUCT_VIDEOS_BOTTON'
export const kActionClickProductCard = 'CLICK_DUDU_CREATIVE_PRODUCT_VIDEOS_CARD'
export const kActionClickProductVideoEdit = 'CLICK_DUDU_CREATIVE_PRODUCT_VIDEOS_EDIT'
export const kActionClickProductVideos = 'CLICK_DUDU_CREATIVE_PRODUCT_VIDEOS'
/**
 * Differs from kActionClickProductVideos by the missing CLICK_: this is the page, the other the
 * tap.
 */
export const kPageProductVideos = 'DUDU_CREATIVE_PRODUCT_VIDEOS'

// Tab frame, feed tabs and detail pages
export const kPageDataAnalyse = 'DATA_ANYLYSE'
export const kPageProduct = 'DUDU_CREATIVE_PRODUCT'
/**
 * From here to homeTab the names have no k prefix and the texts no DUDU_CREATIVE. Name and text
 * can be far apart, as in creationPage with CREATE_METHOD_AGGR, so look up the constant to find
 * out what a text in the statistics stands for.
 */
export const toviHotDetailPage = 'OPUS_DETAIL'
export const toviHotPageTab = 'TOVI_HOT_PAGE_SUBTAB'
export const articleDetailPage = 'ARTICAL_DETAIL'
export const creationPageContentTab = 'CREATION_PAGE_TAB'
export const creationPage = 'CREATE_METHOD_AGGR'
/**
 * Easily confused with effectAdsTab, whose text is EFFECT_ADS_SUBTAB: the two lists are told apart
 * by ADS_ alone.
 */
export const brandAdsTab = 'EFFECT_SUBTAB'
export const effectAdsDetailPage = 'CASE_DETAIL'
export const homePage = 'HOME'
export const homeTab = 'HOME_HEADER_NAV'

// Video playback actions
export const kActionVideoResume = 'VIDEO_RESUME'
export const kActionVideoOver = 'VIDEO_OVER'
export const kActionVideoPause = 'VIDEO_PAUSE'
export const kActionVideoPlay = 'VIDEO_PLAY'

// Item kinds
export const kActionOpus = 'OPUS'
/**
 * These words are short and also occur within longer texts, as CASE does in CASE_DETAIL, so match
 * them whole.
 */
export const kActionCreative = 'CREATIVE'
export const kActionCase = 'CASE'
export const kActionTab = 'TAB'

// More of the ad lists, the template preview and the editor
export const effectAdsTab = 'EFFECT_ADS_SUBTAB'
/**
 * The name says PhotoEdit, the text PHOTO_PREVIEW. The text that ends in PHOTO_EDIT is
 * kPageProductVideoEdit, the editor's page.
 */
export const kPageProductPhotoEdit = 'DUDU_CREATIVE_PRODUCT_PHOTO_PREVIEW'
/**
 * A second name for the same text: records sent under either name count as one action, and a
 * change to the first constant changes this one as well.
 */
export const kActionClickVideoEditMusic = kActionClickVideoEditMusicEditMusic
export const kActionClickVideoEditMusicSure = 'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_SOUND_SURE'
export const kActionClickVideoEditSpeedApplyToAll =
  'CLICK_DUDU_CREATIVE_PRODUCT_PHOTO_EDIT_CUT_APPLY_BOT'
