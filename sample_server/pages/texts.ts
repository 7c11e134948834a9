/** The pages to read: the agreements, the account form and the reports of the college. */

import { Hono } from 'hono'
import { html } from 'hono/html'
import { pathOf } from '#sample_server/addresses.ts'
import { reports } from '#sample_server/content/articles.ts'
import { numberOf } from '#sample_server/ids.ts'
import { webPage } from '#sample_server/pages/layout.ts'

/**
 * Each section is a pair, which becomes a heading and a paragraph on the page.
 */
interface Agreement {
  readonly title: string
  readonly sections: readonly (readonly [heading: string, text: string])[]
}

/**
 * The keys are the paths at which the pages are served, so a new entry here is all that a further
 * agreement needs.
 */
const agreements: Readonly<Record<string, Agreement>> = {
  '/service/user': {
    title: '用户服务协议',
    sections: [
      [
        '一、协议范围',
        '本协议是您与星桥帧工之间关于使用本应用所订立的约定。登录或继续使用本应用，即表示您已阅读并同意本协议。',
      ],
      [
        '二、账号',
        '您可以使用手机号或邮箱登录。请妥善保管密码和验证码，不要把账号借给他人使用；发现异常登录时，请立即修改密码并联系我们。',
      ],
      [
        '三、内容与授权',
        '您上传的图片、视频和文字仍归您所有。为了向您提供剪辑、渲染和投放服务，您授权我们在必要范围内存储和处理这些内容。请确认您有权使用其中的肖像、音乐和商标。',
      ],
      [
        '四、使用规范',
        '请不要发布违法、虚假或侵犯他人权益的内容，也不要以任何方式干扰服务的正常运行。对违反规范的内容，我们可以下架并停止提供服务。',
      ],
      [
        '五、素材与模板',
        '本应用提供的模板、音乐和音效仅限在本应用中制作广告短视频时使用，不得单独下载、转售或另作他用。',
      ],
      ['六、服务变更', '我们会不断改进功能。涉及您重要权益的变更，会提前在应用内通知您。'],
      [
        '七、联系我们',
        '您可以在“我的”页面点击“意见反馈”告诉我们您的想法，我们会在十五个工作日内答复。',
      ],
    ],
  },
  '/privacy/user': {
    title: '隐私保护政策',
    sections: [
      [
        '一、我们收集什么',
        '登录时，我们会收集您的手机号或邮箱；使用过程中，我们会收集设备型号、系统版本、设备标识和操作日志，用于保障安全和改进功能。',
      ],
      [
        '二、相册、麦克风与存储',
        '只有在您选择素材、录制配音或保存视频时，我们才会请求相应权限。拒绝授权不影响您使用其他功能。',
      ],
      [
        '三、剪切板',
        '为了识别您分享的口令，我们可能会在本地读取剪切板。内容只在您的设备上匹配，不会上传。',
      ],
      ['四、如何使用', '我们只在实现功能所必需的范围内使用您的信息，不会用于与本服务无关的目的。'],
      ['五、如何共享', '未经您同意，我们不会向第三方提供您的个人信息，法律另有规定的除外。'],
      [
        '六、保存期限',
        '您的作品会保存到您主动删除为止；注销账号后，我们会在三十天内删除您的个人信息。',
      ],
      ['七、您的权利', '您可以查看、更正、删除您的信息，也可以随时撤回授权或注销账号。'],
    ],
  },
}

/**
 * These pages depend on no state of a server, so one instance is built when the module loads,
 * where other pages are built by a function that takes the world.
 */
export const textPages = new Hono()

// Each turn of the loop has its own `title` and `sections`, which the handler keeps for later
// requests.
for (const [path, { title, sections }] of Object.entries(agreements)) {
  textPages.get(path, (context) =>
    context.html(
      webPage(
        title,
        html`<h1>${title}</h1>
          <small>2026年1月1日起生效</small>
          ${sections.map(([heading, text]) => html`<h2>${heading}</h2><p>${text}</p>`)}`,
      ),
    ),
  )
}

textPages.get('/articles/:id', (context) => {
  // The id in the path is text and must become a number before the strict comparison can match. An
  // id that belongs to no report ends in the 404 below.
  const report = reports.find(({ id }) => id === numberOf(context.req.param('id')))
  if (!report) return context.notFound()
  // The first ten characters of the ISO form are the date, as in "2026-01-02" from
  // "2026-01-02T08:00:00.000Z". This is the day in UTC, so the result does not depend on the time
  // zone of the machine.
  const date = new Date(report.time).toISOString().slice(0, 10)
  // Title and paragraphs are plain text and are escaped. A line break within a paragraph still
  // shows, because the common layout sets `pre-line` on `p`.
  return context.html(
    webPage(
      report.title,
      html`<h1>${report.title}</h1>
        <small>青禾内容研究　${date}</small>
        <img src="${pathOf(report.bannerUrl)}" alt="">
        ${report.paragraphs.map((paragraph) => html`<p>${paragraph}</p>`)}`,
    ),
  )
})

/** Changing and deleting an account is done by people, who answer to this form. */
textPages.get('/doodle/cdkLGrGW.html', (context) =>
  context.html(
    webPage(
      '账号信息变更',
      html`<h1>账号信息变更与注销</h1>
        <p>提交后，客服会在三个工作日内与您联系并核对身份。</p>
        <form onsubmit="event.preventDefault(); this.replaceWith('已提交，请留意客服来电。')">
          <p><select name="wish" style="width: 100%">
            <option>更改手机号</option>
            <option>更改昵称或头像</option>
            <option>注销账号</option>
          </select></p>
          <p><input name="phone" type="tel" required placeholder="联系电话" style="width: 100%"></p>
          <p><textarea name="reason" rows="4" placeholder="补充说明" style="width: 100%"></textarea></p>
          <button style="width: 100%">提交</button>
        </form>`,
    ),
  ),
)
