/** A scrim: dims the tab bar while the filter panel of the creation tab is open above it. */

import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import styles from '#app/pages/index/index_page.module.css'
import { useNotifier } from '#toolkit/notifier.ts'

const creation = CreationBloc.instance

export default function TemplateBackground() {
  if (!useNotifier(creation.panel)) return null
  return (
    <button
      type="button"
      className={styles.shade}
      aria-label="关闭"
      onClick={() => creation.closePanel()}
    />
  )
}
