/**
 * Shows which views render when a single value of the store changes. Each view logs its renders; a
 * nested one must not render with its parent.
 */

import type { ComponentType, ReactNode } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import styles from '#app/pages/ui_gallery/demos/standard_test_build_page.module.css'
import {
  updateCurrentTime,
  updateEditorShowText,
  updateIsPlayingAction,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { store, useStoreConnection } from '#app/redux/store.ts'
import { debugPrint } from '#packages/q_debug_tools/index.ts'
import { decimalText } from '#toolkit/decimal_text.ts'

/**
 * Reads the store at the moment of a tap. The page therefore needs no subscription, which would
 * render it on each change and hide what the demo shows.
 */
const editorPage = () => store.getState().videoPageState

/**
 * Each of the views A, B and C appears twice, once as an outer box and once inside another. The
 * nested elements are created here and passed down as children, so when an outer box renders for
 * its own value, React finds the same child element and skips it. Change A thus renders both A
 * boxes and neither B nor C, though one A sits in B and a C sits in the other A.
 */
export const StandardTestBuildPage = () => (
  <PMNavigationWidget title="build">
    <div className={styles.buttons}>
      <Change title="change A" onPressed={() => updateIsPlayingAction(!editorPage().isPlaying)} />
      <Change
        title="change B"
        onPressed={() => updateEditorShowText(!editorPage().showEditorText)}
      />
      <Change
        title="change C"
        onPressed={() => updateCurrentTime(userTimeRange(editorPage().currentTime.start + 1, 0))}
      />
    </div>
    <div className={styles.boxes}>
      <StandardTestAWidget>
        <StandardTestCWidget />
      </StandardTestAWidget>
      <StandardTestBWidget>
        <StandardTestAWidget />
      </StandardTestBWidget>
      <StandardTestCWidget>
        <StandardTestBWidget />
      </StandardTestCWidget>
    </div>
  </PMNavigationWidget>
)

const Change = ({ title, onPressed }: { title: string; onPressed: () => void }) => (
  <PMActionButton height={20} width={100} title={title} onPressed={onPressed} />
)

interface BoxProps {
  readonly children?: ReactNode
}

/** Logs each render of the box; `Connected` logs the changes from the store. */
const telling = (name: string, Connected: ComponentType<BoxProps>) => (props: BoxProps) => {
  // Runs only when the wrapper itself renders. The store subscription lies one level deeper, in
  // `Connected`, so a change of the store logs the `redux build` line without this one.
  debugPrint(`BT: build ${name} Widget`)
  return <Connected {...props} />
}

/**
 * Wrapped once, when the module loads. Calling `telling` during a render would make a new
 * component type each time, and React would mount the box afresh.
 */
const StandardTestAWidget = telling('A', ({ children }) => {
  // Selects just the one value, so that changes to other fields of the page state do not concern
  // this view.
  const isPlaying = useStoreConnection(({ videoPageState }) => videoPageState.isPlaying)
  debugPrint('BT: redux build A')
  return <Box color={isPlaying ? '#f44336' : '#2196f3'}>{children}</Box>
})

const StandardTestBWidget = telling('B', ({ children }) => {
  const showEditorText = useStoreConnection(({ videoPageState }) => videoPageState.showEditorText)
  debugPrint('BT: redux build B')
  return <Box color={showEditorText ? '#ffeb3b' : '#9c27b0'}>{children}</Box>
})

const StandardTestCWidget = telling('C', ({ children }) => {
  // Change C moves `start` up by one, for example from 2 to 3, and the box shows the new number.
  const { start } = useStoreConnection(({ videoPageState }) => videoPageState.currentTime)
  debugPrint('BT: redux build C')
  return (
    <Box color="#f44336">
      <span className={styles.time}>{decimalText(start)}</span>
      {children}
    </Box>
  )
})

/**
 * Knows nothing of the store: the colour comes from the connected view around it, so it adds no
 * renders of its own.
 */
const Box = ({ color, children }: BoxProps & { color: string }) => (
  <div className={styles.box} style={{ background: color }}>
    {children}
  </div>
)
