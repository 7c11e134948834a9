import {
  kDialogOverlay,
  YYDialog,
  YYDialogRow,
  YYDialogText,
} from '#app/components/dialog/vela_custom_dialog.tsx'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { Actions } from '#app/pages/ui_gallery/actions.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { overlays } from '#toolkit/overlays.tsx'

const sheets = {
  'without a title': () =>
    showBottomDialog({ actionTitles: ['删除', '就不删除'], colorStyle: 'White' }),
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
