/** Numbers as the app shows them. */

/** Above 10000 in ten thousands with one decimal: 12345 is "1.2w". */
export const getCountByWan = (count: number) =>
  count > 10000 ? `${(count / 10000).toFixed(1)}w` : String(count)
