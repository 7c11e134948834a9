import { showQuestion } from '#app/components/dialog/question_dialog.tsx'

/** Asks before the page closes, since the uploaded files are lost with it. */
export const askToLeaveProduction = (leave: () => void): void =>
  showQuestion({
    lines: ['确认退出当前制作进程？'],
    cancelTitle: '取消',
    confirmTitle: '确认',
    onConfirm: leave,
  })
