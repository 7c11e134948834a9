/**
 * Focus rings are for those who go by keyboard. Browsers also draw one where a page with a text field
 * gives the focus back to a button. `data-by-hand` on the root element tells style sheets to leave it
 * out.
 */

const steps = ['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End']

/** Returns the function that ends it. */
export function followHands(root: HTMLElement): () => void {
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  const mark = () => root.setAttribute('data-by-hand', '')
  const followKeys = ({ key, target }: KeyboardEvent) => {
    // Within a text field arrows move the caret, and no focus.
    const isWriting = target instanceof Element && target.matches('input, textarea')
    if (key === 'Tab' || (steps.includes(key) && !isWriting)) root.removeAttribute('data-by-hand')
  }
  window.addEventListener('pointerdown', mark, options)
  window.addEventListener('keydown', followKeys, options)
  return () => {
    listening.abort()
    root.removeAttribute('data-by-hand')
  }
}
