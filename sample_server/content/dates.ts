/** Dates of the sample content, counted back from the day on which the server starts. */

const day = 24 * 60 * 60 * 1000
const today = Math.floor(Date.now() / day) * day

export const daysAgo = (days: number) => today - days * day
