import type { BottomDialogType } from '#app/redux/state/editor_sheets.ts'
import type { Load } from '#toolkit/lazy_view.tsx'

/**
 * The panels, each the default export of its module. A panel has no properties: it reads what it is
 * about, such as the selected element, from the store when it is mounted.
 */
export const panels: ReadonlyMap<BottomDialogType, Load> = new Map<BottomDialogType, Load>([])
