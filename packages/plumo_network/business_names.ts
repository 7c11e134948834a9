/** The names of the API's parts in the statistics. */

/** The first part that occurs in a URL names it. */
const businessNames: readonly (readonly [part: string, name: string])[] = [
  ['vistaStudio/home/app/rotatePics', '首页/轮播图'],
  ['vistaStudio/home/adUnifyGuides', '首页web/app灵感视频,创作方法,青禾热门'],
  ['rest/vista/studio/home/v1', '首页/列表'],
  ['rest/vistaStudio/hotPhoto/list', '热门视频列表'],
  ['vistaStudio/adCase/effectAd/list', 'web/app 效果广告列表'],
  ['vistaStudio/adCase/effectAd/detail', 'web/app获取单个效果广告详情'],
  ['vistaStudio/adCase/generalAd/list', 'app/web品牌广告/青禾内容研究/青禾商业洞察列表'],
  ['vistaStudio/adCase/generalAd/detail', 'app/web品牌广告/青禾内容研究/青禾商业洞察详情'],
  ['vistaStudio/inspired/list', '灵感视频'],
  ['vistaStudio/inspired/adIndustryList', '灵感视频行业筛选列表'],
  ['vistaStudio/template/cursor/list', '创作/模板筛选列表'],
  ['vista/studio/classification/template/option', '创作/模板筛选列表'],
  ['vistaStudio/material/music/list', '视频编辑/所有音乐列表'],
  ['vistaStudio/material/soundeffect/category/list', '视频编辑/音效分类列表'],
  ['vistaStudio/template/list', '创作/模板视频列表'],
  ['user/product/list', '创作/模板视频列表'],
  ['vistaStudio/userCentor/preferenceIndustryId/list', '我的/行业偏好列表'],
  ['vistaStudio/userCentor/operateIndustryPreference', '我的/设置行业偏好'],
  ['vistaStudio/userCentor/operateCollect', '收藏/取消收藏视频'],
  ['vistaStudio/userCentor/user/info', '我的/用户基本信息'],
  ['vistaStudio/userCentor/feedback', '我的/用户反馈'],
  ['vista/studio/media/upload/prepare', '获取上传token'],
  ['vistaStudio/my/product/upload', '上传视频'],
  ['vistaStudio/microfilm/app/produce', '微电影上传'],
  ['vistaStudio/my/product/delete', '我的页面删除'],
  ['vistaStudio/my/product/list', '我的页面列表'],
  ['vistaStudio/my/product/polling', '轮训已经生成微电影视频ID'],
  ['vistaStudio/common/batchGetIssueToken', 'IssueToken'],
  ['vistaStudio/common/batchPostUploadProcess', 'PostUploadProcess'],
  ['vistaStudio/common/configs', '配置'],
  ['pass/brindle/sms/requestMobileCode', '请求短信验证码'],
  ['pass/brindle/login/mobileCode', '登录接口'],
  ['pass/brindle/login/phone', '账号密码登录'],
  ['pass/brindle/login/multiUserToken', 'multiToken'],
  ['pass/brindle/login/passToken', '密码Token'],
  ['rest/vista/studio/u/auth', 'auth授权'],
]

export function businessForUri(uri: string): string {
  return businessNames.find(([part]) => uri.includes(part))?.[1] ?? ''
}
