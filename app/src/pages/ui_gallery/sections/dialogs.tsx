/*
 * Collects calls that open bottom sheets, question dialogs and a loading dialog in tables of named
 * functions, and hands each table to Actions. The entries are functions, so nothing opens while
 * the page renders; a dialog call is made only when its entry runs.
 */
import { showQuestion } from '#app/components/dialog/question_dialog.tsx'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { Actions } from '#app/pages/ui_gallery/actions.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'

const sheets = {
  'without a title': () =>
    showBottomDialog({ actionTitles: ['删除', '就不删除'], colorStyle: 'White' }),
}

const questions = {
  'one button': () =>
    showQuestion({ lines: ['非企业认证用户暂时无法', '创作视频'], confirmTitle: '知道了' }),
  'two buttons': () =>
    showQuestion({ lines: ['尚未开启相册权限'], cancelTitle: '取消', confirmTitle: '去开启' }),
}

/**
 * Stands in for work that takes two seconds. It never rejects, so the failing example has to throw
 * by itself.
 */
const wait = () => new Promise((resolve) => setTimeout(resolve, 2000))
const waits = {
  'work that succeeds': () => underLoadingDialog(wait),
  'work that fails': () =>
    underLoadingDialog(async () => {
      // Waiting first makes the failure arrive after two seconds of work; without it the promise
      // would reject at once.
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
      <Example title="showQuestion">
        <Actions actions={questions} />
      </Example>
    </>
  )
}
