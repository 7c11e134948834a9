/** Resolves when the element has a size; on a covered page or a hidden tab it has none. */
export function inSight(element: HTMLElement): Promise<void> | undefined {
  if (element.clientHeight > 0) return undefined
  return new Promise((resolve) => {
    const resized = new ResizeObserver(() => {
      if (element.clientHeight === 0) return
      resized.disconnect()
      resolve()
    })
    resized.observe(element)
  })
}
