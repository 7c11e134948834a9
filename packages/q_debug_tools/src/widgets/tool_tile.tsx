/*
 * Draws a tool as a tile and decides what a tap on it does. An item with a `value` gets a switch
 * that follows this notifier; any other gets a line of description. Both kinds send taps on the
 * icon and title through `openTool`, whose result tells the toggle tile whether the tap is already
 * used up.
 */
import type { SimpleTool, ToggleTool, ToolItem } from '#packages/q_debug_tools/src/register.ts'
import { Switch } from '#packages/q_debug_tools/src/widgets/switch.tsx'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import { showToolPage } from '#packages/q_debug_tools/src/widgets/tool_page.tsx'
import styles from '#packages/q_debug_tools/src/widgets/tool_tile.module.css'
import { LazyView } from '#toolkit/lazy_view.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** The tile of a tool on the panel's home. */
export const ToolTile = ({ item }: { item: ToolItem }) =>
  'value' in item ? <ToggleTile item={item} /> : <SimpleTile item={item} />

/**
 * The description is a function called at each render, so its text is as fresh as the last render
 * of the home.
 */
const SimpleTile = ({ item }: { item: SimpleTool }) => (
  <div className={styles.tile}>
    <TileButton item={item} onTap={() => openTool(item)} />
    <span className={styles.description}>{item.description?.()}</span>
  </div>
)

function ToggleTile({ item }: { item: ToggleTool }) {
  const isOn = useNotifier(item.value)
  // A tool that opens something is toggled only by its switch. With neither `onTap` nor `page`,
  // `openTool` returns false and the whole tile toggles.
  return (
    <div className={styles.tile}>
      <TileButton item={item} onTap={() => openTool(item) || item.onChanged(!isOn)} />
      <span className={styles.strip}>
        <Switch label={item.title} isOn={isOn} onChanged={item.onChanged} />
      </span>
    </div>
  )
}

const TileButton = ({ item, onTap }: { item: ToolItem; onTap: () => void }) => (
  <button type="button" className={styles.button} onClick={onTap}>
    <ToolIcon name={item.icon} size={36} />
    {item.title}
  </button>
)

/** Opens the tool. Returns false if it has nothing to open. */
function openTool({ title, page, pageTitle = title, onTap }: ToolItem): boolean {
  // `onTap` takes precedence, so a tool that has both never opens its page from here.
  if (onTap) onTap()
  else if (page) showToolPage(pageTitle, <LazyView load={page} />)
  return Boolean(onTap ?? page)
}
