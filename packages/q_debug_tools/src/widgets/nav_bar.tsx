/*
 * Draws a title and a back button but leaves the action to its caller, which closes its own route,
 * so the bar depends on no navigator.
 */
import styles from '#packages/q_debug_tools/src/widgets/nav_bar.module.css'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'

interface NavBarProps {
  readonly title: string
  readonly onBack: () => void
}

/** The title bar of the panel and its pages. */
export const NavBar = ({ title, onBack }: NavBarProps) => (
  <header className={styles.bar}>
    <h1>{title}</h1>
    <button type="button" aria-label="返回" onClick={onBack}>
      <ToolIcon name="back" />
    </button>
  </header>
)
