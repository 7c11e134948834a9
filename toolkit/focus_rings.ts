/**
 * Hides focus rings while the user works by touch or mouse. Browsers draw one where a page with a
 * text field gives the focus back to a button. Style sheets read `data-by-hand` on the root
 * element.
 */

const steps = ['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End']

/** Returns the function that removes the listeners. */
export function followHands(root: HTMLElement): () => void {
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  const mark = () => root.setAttribute('data-by-hand', '')
  const followKeys = ({ key, target }: KeyboardEvent) => {
    // Within a text field the arrow keys move the caret, not the focus.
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
