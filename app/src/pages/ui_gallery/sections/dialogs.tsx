import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
  YYDialogText,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import {
  showAlertDialog,
  showBottomDialog,
} from '#app/components/standard/standard_dialog_widget.tsx'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Actions } from '#app/pages/ui_gallery/actions.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { overlays } from '#toolkit/overlays.tsx'

const short = '内容比较少的时候，是不会滚动的哦。'
const long = Array(6)
  .fill('内容很多的时候是会滚动的哦,有换行符也能自己换行的呢\n这就换行了呢!')
  .join('\n')
const question = {
  title: '这是一个标题哦,多写几个字看看长一点换行情况',
  rightTitle: '操作按钮',
  rightAction: () => showQToast('点击操作按钮'),
}
const alerts = {
  'one button': () => showAlertDialog(question),
  'two buttons': () => showAlertDialog({ ...question, leftTitle: '取消' }),
  'a short content': () => showAlertDialog({ ...question, leftTitle: '取消', content: short }),
  'a long content': () => showAlertDialog({ ...question, leftTitle: '取消', content: long }),
}

const choice = {
  title: '这是一个标题',
  actionTitles: ['删除', '就不删除', '其他选项'],
  actionTap: (index: number) => showQToast(`点击了 ${index}`),
}
const sheets = {
  dark: () => showBottomDialog(choice),
  'dark, with a warning': () => showBottomDialog({ ...choice, isWarningAction: true }),
  light: () => showBottomDialog({ ...choice, colorStyle: 'White' }),
  'light, without a title': () => showBottomDialog({ ...choice, title: '', colorStyle: 'White' }),
}

const free = {
  'a content of its own': () =>
    overlays.open(
      ({ close }) => (
        <YYDialog label="非企业认证用户暂时无法创作视频">
          <div style={{ padding: '24px 0' }}>
            <YYDialogText>非企业认证用户暂时无法</YYDialogText>
            <YYDialogText>创作视频</YYDialogText>
          </div>
          <PMHDivider />
          <YYDialogRow>
            <PMDialogButton
              height={48}
              title="知道了"
              color="var(--color-blue)"
              onPressed={close}
            />
          </YYDialogRow>
        </YYDialog>
      ),
      kDialogOverlay,
    ),
}

const wait = () => new Promise((resolve) => setTimeout(resolve, 2000))
const waits = {
  'work that succeeds': () => underLoadingDialog(wait),
  'work that fails': () =>
    underLoadingDialog(async () => {
      await wait()
      throw new Error('an example')
    }),
}

export default function Dialogs() {
  return (
    <>
      <Example title="showAlertDialog">
        <Actions actions={alerts} />
      </Example>
      <Example title="showBottomDialog">
        <Actions actions={sheets} />
      </Example>
      <Example title="underLoadingDialog">
        <Actions actions={waits} />
      </Example>
      <Example title="YYDialog">
        <Actions actions={free} />
      </Example>
    </>
  )
}
