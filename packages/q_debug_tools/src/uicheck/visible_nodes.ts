/**
 * Collects the visible texts, pictures and boxes of the app, with which designers check its look.
 */

import type { RootWidget, WidgetNode } from '#packages/q_debug_tools/contract.ts'

/**
 * The box stays in viewport coordinates until the node is known to touch the screen.
 */
type Found = Pick<WidgetNode, 'name' | 'data' | 'attrs'> & { readonly box: DOMRect }

/**
 * Flattens the element tree into one list below a single root, which is why each node's children
 * are null. Positions are relative to the screen's corner: a box at left 120 in a frame at left
 * 100 is reported at 20.
 */
export function readVisibleNodes(screen: HTMLElement): RootWidget {
  const frame = screen.getBoundingClientRect()
  const children = nodesOf(screen)
    .filter(({ box }) => touches(box, frame))
    .map(({ name, data, attrs, box }) => ({
      name,
      data,
      width: box.width,
      height: box.height,
      left: box.left - frame.left,
      top: box.top - frame.top,
      attrs,
      children: null,
    }))
  const unset = { data: null, width: null, height: null, left: null, top: null, attrs: null }
  return { name: 'ROOT', ...unset, children }
}

/**
 * The comparisons include equality, so a box that merely shares an edge with the frame is kept.
 */
const touches = (box: DOMRect, frame: DOMRect) =>
  box.right >= frame.left &&
  box.left <= frame.right &&
  box.bottom >= frame.top &&
  box.top <= frame.bottom

function nodesOf(element: Element): Found[] {
  // Views below a dialog are visible, but inert, and are left out.
  const isShown = element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
  // Returning here skips the whole subtree, not just this element.
  if (!isShown || element.hasAttribute('inert')) return []
  const style = getComputedStyle(element)
  // Pictures are leaves, so the shapes inside an svg are not listed. The pattern ignores case
  // because tagName is upper case for HTML elements but lower case for svg.
  if (/^(img|canvas|video|svg)$/i.test(element.tagName)) return [pictureOf(element, style)]
  // An element's box comes before its text, and both before its descendants, so the list follows
  // document order.
  const own = [boxOf(element, style), textOf(element, style)].filter((found) => found !== null)
  return [...own, ...Array.from(element.children).flatMap(nodesOf)]
}

function pictureOf(element: Element, style: CSSStyleDeclaration): Found {
  const { width, height } = sizeOf(element)
  return {
    name: 'RawImage',
    data: null,
    box: element.getBoundingClientRect(),
    attrs: {
      image: width && height ? `[${width}×${height}]` : null,
      alignment: style.objectPosition,
      invertColors: style.filter.includes('invert'),
      filterQuality: style.imageRendering,
      fit: style.objectFit,
    },
  }
}

/**
 * The picture's own size, as opposed to its laid-out box. It is 0 for an svg, and for an image or
 * video that has not loaded yet; the caller then reports no image size.
 */
function sizeOf(element: Element): { readonly width: number; readonly height: number } {
  if (element instanceof HTMLImageElement) {
    return { width: element.naturalWidth, height: element.naturalHeight }
  }
  if (element instanceof HTMLVideoElement) {
    return { width: element.videoWidth, height: element.videoHeight }
  }
  if (element instanceof HTMLCanvasElement) return element
  return { width: 0, height: 0 }
}

function boxOf(element: Element, style: CSSStyleDeclaration): Found | null {
  const colour = colourText(style.backgroundColor)
  // Computed styles spell out their defaults, so a plain element leaves this array empty. It then
  // becomes a ColoredBox if it has a background colour, and otherwise yields null, which nodesOf
  // filters out.
  const decoration = [
    style.backgroundImage !== 'none' && `image: ${style.backgroundImage}`,
    Number.parseFloat(style.borderTopWidth) > 0 && `border: ${style.borderTop}`,
    style.borderRadius !== '0px' && `borderRadius: ${style.borderRadius}`,
    style.boxShadow !== 'none' && `boxShadow: ${style.boxShadow}`,
  ].filter((part) => part !== false)
  const box = element.getBoundingClientRect()
  if (decoration.length) {
    const parts = colour ? [`color: ${colour}`, ...decoration] : decoration
    const attrs = { decoration: `BoxDecoration(${parts.join(', ')})` }
    return { name: 'DecoratedBox', data: null, attrs, box }
  }
  return colour ? { name: 'ColoredBox', data: null, attrs: { color: colour }, box } : null
}

/** The element's own text, without that of its child elements. */
function textOf(element: Element, style: CSSStyleDeclaration): Found | null {
  // Whitespace between tags also forms text nodes; without the trim, indentation would be reported
  // as text.
  const texts = Array.from(element.childNodes).filter(
    (node) => node.nodeType === Node.TEXT_NODE && node.textContent?.trim(),
  )
  const [first] = texts
  const last = texts.at(-1)
  if (!first || !last) return null
  // A range measures the text itself, without the element's padding. It runs from the first to the
  // last text, so child elements between them widen the box although their text is not in the
  // data.
  const range = document.createRange()
  range.setStartBefore(first)
  range.setEndAfter(last)
  return {
    name: 'TextSpan',
    data: texts.map(({ textContent }) => textContent).join(''),
    box: range.getBoundingClientRect(),
    attrs: {
      color: colourText(style.color),
      family: style.fontFamily,
      size: String(Number.parseFloat(style.fontSize)),
      weight: `FontWeight.w${style.fontWeight}`,
      baseline: 'alphabetic',
    },
  }
}

/** Null for a transparent colour. */
function colourText(css: string): string | null {
  // A computed "rgb(…)" has three numbers, so alpha defaults to 1. Alpha is written first:
  // rgba(255, 0, 0, 0.5) gives 127.5, rounded to 128, and so Color(0x80ff0000).
  const [red = 0, green = 0, blue = 0, alpha = 1] = (css.match(/[\d.]+/g) ?? []).map(Number)
  if (alpha === 0) return null
  const hexadecimal = [alpha * 255, red, green, blue].map((part) =>
    Math.round(part).toString(16).padStart(2, '0'),
  )
  return `Color(0x${hexadecimal.join('')})`
}
