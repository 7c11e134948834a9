/*
 * Gallery section with a button for each kind of toast: a table pairs a label with a function that
 * shows one toast, and the component turns each pair into an example.
 */
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import * as PMToast from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/debug/gallery/example.tsx'

const toasts = {
  text: () => PMToast.showQToast('已保存到本地相册'),
  'long text': () =>
    PMToast.showQToast('请阅读并同意《用户服务协议》和《隐私保护政策》后再登录', {
      duration: 4000,
    }),
  'in the middle': () => PMToast.showQToast('素材尚未准备就绪', { position: 'center' }),
  // Takes two steps, unlike the other entries: the toast's content is built first and then shown
  // as a widget.
  large: () => PMToast.showQToastWidget(PMToast.buildQToast('已切换为 1.5X 倍速播放')),
}

export default function Toasts() {
  return Object.entries(toasts).map(([name, show]) => (
    <Example key={name} title={name}>
      <PMActionButton height={36} title={name} onPressed={show} />
    </Example>
  ))
}
