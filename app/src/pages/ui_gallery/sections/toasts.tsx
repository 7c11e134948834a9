/*
 * Offers toast calls in two groups, one that passes a text and one that passes a finished view.
 * The calls sit in functions, so neither loading the module nor rendering shows a toast.
 */
import * as PMToast from '#app/components/standard/standard_toast_widget.tsx'
import { Actions } from '#app/pages/ui_gallery/actions.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'

const texts = {
  'a text': () => PMToast.showQToast('已保存到本地相册'),
  'a long text, for longer': () =>
    PMToast.showQToast('请阅读并同意《用户服务协议》和《隐私保护政策》后再登录', {
      duration: 4000,
    }),
  'in the middle': () => PMToast.showQToast('素材尚未准备就绪', { position: 'center' }),
}
/**
 * `buildQToast` is inside the function too, so a view is built per call.
 */
const views = {
  'a large text': () => PMToast.showQToastWidget(PMToast.buildQToast('已切换为 1.5X 倍速播放')),
}

export default function Toasts() {
  return (
    <>
      <Example title="PMToast.showQToast">
        <Actions actions={texts} />
      </Example>
      <Example title="PMToast.showQToastWidget">
        <Actions actions={views} />
      </Example>
    </>
  )
}
