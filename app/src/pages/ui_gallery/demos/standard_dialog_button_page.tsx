/*
 * Shows the alert and bottom dialogs in their variants, one button for each. The variants are
 * plain data: the alerts extend one another by spreading, from a single button to two buttons to
 * added content, and the sheets combine lists of titles with a colour style. Tapping a button
 * hands its entry to the dialog function, and the choice made there is reported in a toast.
 */
import {
  showAlertDialog,
  showBottomDialog,
} from '#app/components/standard/standard_dialog_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'

const question = {
  title: '这是一个标题哦,多写几个字看看长一点换行情况',
  rightTitle: '操作按钮',
  rightAction: () => showQToast('点击操作按钮'),
}
const twoButtons = {
  ...question,
  leftTitle: '取消',
  leftAction: () => showQToast('点击取消'),
}
const short =
  '内容比较少的时候，是不会滚动的哦。容比较少的时候，是不会滚动的哦。容比较少的时候，是不会滚动的哦。'
/**
 * Four copies with a line break inside each and between them make eight lines before any wrapping.
 */
const long = Array(4)
  .fill('内容很多的时候是会滚动的哦,有换行符也能自己换行的呢\n这就换行了呢!')
  .join('\n')

const alerts = [
  { label: '普通单按钮中间弹窗', alert: question },
  { label: '普通双按钮中间弹窗', alert: twoButtons },
  { label: '双按钮少内容中间弹窗', alert: { ...twoButtons, content: short } },
  { label: '双按钮多内容中间弹窗', alert: { ...twoButtons, content: long } },
]

/**
 * The first title matters: `openSheet` treats a list that starts with '删除' as a warning.
 */
const warning = ['删除', '就不删除']
const plain = ['其他操作', '就不删除']
const more = ['其他选项1', '其他选项2']

/**
 * Some labels occur twice, once with two actions and once with four, so the page adds the number
 * of titles to the React key.
 */
const sheets = [
  { label: '黑色系底部红按钮弹窗弹窗', actionTitles: warning },
  { label: '白色系底部红按钮弹窗弹窗', actionTitles: warning, colorStyle: 'White' },
  { label: '黑色系底部普通按钮弹窗弹窗', actionTitles: plain },
  { label: '白色系底部普通按钮弹窗弹窗', actionTitles: plain, colorStyle: 'White' },
  { label: '黑色系底部普通按钮弹窗弹窗', actionTitles: [...plain, ...more] },
  { label: '白色系底部普通按钮弹窗弹窗', actionTitles: [...plain, ...more], colorStyle: 'White' },
  { label: '黑色系底部红按钮弹窗弹窗', actionTitles: [...warning, ...more] },
  {
    label: '白色系底部红按钮更多选项弹窗弹窗',
    actionTitles: [...warning, ...more],
    colorStyle: 'White',
  },
] as const

/**
 * `look` holds a colour style only for entries that name one; the others leave it to the dialog.
 */
function openSheet({ actionTitles, ...look }: Omit<(typeof sheets)[number], 'label'>) {
  showBottomDialog({
    title: '这是一个标题',
    actionTitles,
    isWarningAction: actionTitles[0] === '删除',
    // A negative index stands for no title, so it shows no toast.
    actionTap: (index) => index >= 0 && showQToast(`点击了${actionTitles[index]}`),
    ...look,
  })
}

export const StandardDialogButtonPage = () => (
  <GalleryPage title="UI规范 弹窗">
    {alerts.map(({ label, alert }) => (
      <DemoButton
        key={label}
        title={label}
        colorStyle="Red"
        onPressed={() => showAlertDialog(alert)}
      />
    ))}
    {sheets.map(({ label, ...sheet }) => (
      <DemoButton
        key={label + sheet.actionTitles.length}
        title={label}
        colorStyle="Red"
        onPressed={() => openSheet(sheet)}
      />
    ))}
  </GalleryPage>
)
