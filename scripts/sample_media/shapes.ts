/** Short names for the SVG shapes of which the sample pictures are made. */

export function shape(path: string, fill: string, rest = '') {
  return `<path d="${path}" fill="${fill}" ${rest}/>`
}

export function line(path: string, colour: string, width: number, rest = '') {
  return `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}"
    stroke-linecap="round" stroke-linejoin="round" ${rest}/>`
}

export function disc(x: number, y: number, radius: number, fill: string, rest = '') {
  return `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${rest}/>`
}

export function oval(x: number, y: number, across: number, down: number, fill: string, rest = '') {
  return `<ellipse cx="${x}" cy="${y}" rx="${across}" ry="${down}" fill="${fill}" ${rest}/>`
}

export function box(
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  fill: string,
  rest = '',
) {
  return `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"
    ${rest}/>`
}

export function group(transform: string, ...shapes: readonly string[]) {
  return `<g transform="${transform}">${shapes.join('')}</g>`
}

/** The same shape at several places. */
export function each<Place>(
  places: readonly Place[],
  draw: (place: Place, index: number) => string,
) {
  return places.map(draw).join('')
}

/** A star with four soft points. */
export function spark(x: number, y: number, size: number, fill: string) {
  const near = size * 0.18
  return shape(
    `M0 ${-size}Q${near} ${-near} ${size} 0Q${near} ${near} 0 ${size}Q${-near} ${near} ${-size} 0Q${-near} ${-near} 0 ${-size}Z`,
    fill,
    `transform="translate(${x} ${y})"`,
  )
}

/** A steady swing between -1 and 1 that comes back after so many seconds. */
export function swing(seconds: number, period: number, start = 0) {
  return Math.sin((seconds / period + start) * 2 * Math.PI)
}
