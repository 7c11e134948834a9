/**
 * Resolves when the element has a size; on a covered page or a hidden tab it has none. Without an
 * element there is nothing to wait for.
 */
export function inSight(element: HTMLElement | null): Promise<void> | undefined {
  if (!element || element.clientHeight > 0) return undefined
  return new Promise((resolve) => {
    const resized = new ResizeObserver(() => {
      if (element.clientHeight === 0) return
      resized.disconnect()
      resolve()
    })
    resized.observe(element)
  })
}
