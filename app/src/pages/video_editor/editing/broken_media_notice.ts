import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'

export function showBrokenMediaNotice(): void {
  showAlertDialog({
    title: '提示',
    content: '导入的素材有误，请确认后再导入',
    rightTitle: '确定',
  })
}
