/** The box around an element's text, also where the text is larger than the element. */
export function textBox(element: Element): DOMRect {
  const text = document.createRange()
  text.selectNodeContents(element)
  return text.getBoundingClientRect()
}
