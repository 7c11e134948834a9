/*
 * Gallery section with a button for each state of the app's dialogs and bottom sheets. The table
 * pairs a label with a function that opens one dialog, and the component turns each pair into an
 * example with its button, so nothing opens before a tap. Where a dialog reports a choice, a toast
 * shows the index it passed.
 */
import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
  YYDialogText,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { PMActionButton, PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import {
  showAlertDialog,
  showBottomDialog,
} from '#app/components/standard/standard_dialog_widget.tsx'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/debug/gallery/example.tsx'
import { overlays } from '#toolkit/overlays.tsx'

/**
 * Long enough to wrap, to show how a dialog lays out a title of more than one line.
 */
const title = '这是一个标题哦,多写几个字看看长一点换行情况'
const short = '内容比较少的时候，是不会滚动的哦。'
/**
 * Six copies, each with a line break of its own, joined by further breaks: 12 lines of text, to
 * make the dialog's content scroll.
 */
const long = Array(6)
  .fill('内容很多的时候是会滚动的哦,有换行符也能自己换行的呢\n这就换行了呢!')
  .join('\n')
const rightTitle = '操作按钮'
const leftTitle = '取消'
/**
 * Passed as it is to the sheets, which supply the index of the tapped action; the dialog with one
 * button calls it with a fixed 0.
 */
const answer = (index: number) => showQToast(`点击了 ${index}`)
const actionTitles = ['删除', '就不删除', '其他选项']

/**
 * A new state needs just an entry here. The key serves as React key, heading and button title, so
 * it must be unique and readable. The last entry goes through overlays.open directly and must
 * therefore bring its own rows and dividers, and wire both buttons to the close function it
 * receives.
 */
const dialogs = {
  'one button': () => showAlertDialog({ title, rightTitle, rightAction: () => answer(0) }),
  'two buttons': () => showAlertDialog({ title, rightTitle, leftTitle }),
  'short content': () => showAlertDialog({ title, content: short, rightTitle, leftTitle }),
  'long content': () => showAlertDialog({ title, content: long, rightTitle, leftTitle }),
  'dark sheet': () => showBottomDialog({ title: '这是一个标题', actionTitles, actionTap: answer }),
  'light sheet, warning': () =>
    showBottomDialog({
      title: '这是一个标题',
      actionTitles,
      actionTap: answer,
      colorStyle: 'White',
      isWarningAction: true,
    }),
  'sheet without a title': () => showBottomDialog({ actionTitles, colorStyle: 'White' }),
  'free content': () =>
    overlays.open(
      ({ close }) => (
        <YYDialog label="尚未开启相册权限">
          <div style={{ padding: '36px 0' }}>
            <YYDialogText>尚未开启相册权限</YYDialogText>
          </div>
          <PMHDivider />
          <YYDialogRow>
            <PMDialogButton height={48} title="取消" color="#777" onPressed={close} />
            <PMVDivider />
            <PMDialogButton
              height={48}
              title="去开启"
              color="var(--color-blue)"
              onPressed={close}
            />
          </YYDialogRow>
        </YYDialog>
      ),
      kDialogOverlay,
    ),
}

export default function Dialogs() {
  return Object.entries(dialogs).map(([name, open]) => (
    <Example key={name} title={name}>
      <PMActionButton height={36} title={name} onPressed={open} />
    </Example>
  ))
}
