/** Scrolls a row sideways so that the item is in its middle, or as near as it gets. */
export function centreInRow(
  row: HTMLElement | null,
  item: Element | null | undefined,
  behavior: ScrollBehavior,
): void {
  if (!row || !(item instanceof HTMLElement)) return
  row.scrollTo({ left: item.offsetLeft - (row.clientWidth - item.offsetWidth) / 2, behavior })
}
